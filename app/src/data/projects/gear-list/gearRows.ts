/*
 * Turns gear that someone owns, lends or rents out into rows of a gear list and into the provider
 * assignments on them. A new row gets its provider from the suggestion it was made of, from a
 * provider that a person chose, or from the user's own records without being asked; a whole gear
 * set becomes rows in one go. Assignments for borrowed gear all take their lender from `lenderOf`
 * and start as not requested. Only `applyOwnedSource` changes the item it is given; the others
 * return new values.
 */
import { isOutOfService, isWorn, libraryIdOf, ownedUnits } from '@/data/owned-gear'
import type { GearSet } from '@/data/records/gearSets'
import type { OwnedGearItem } from '@/data/records/ownedGear'
import { generateId } from '@/shared/utils/generateId'
import { nowIso } from '@/shared/utils/plain'
import type { GearItem, OpenRecord, ProviderAssignment } from '@/types'
import { matchOwnedGear, type OwnerStamp } from './ownedAssignments'
import { colorForKey } from './providerPalette'
import { clientProvider, isClients } from './providers'

/** An owned-gear record as suggestions offer it, with the kind of its owner. */
export interface GearSource extends OwnedGearItem {
  _source?: string
  _sourceLabel?: string
  _priceVisible?: boolean
  _sharedFromUserId?: string
  _sharedFromName?: string
  _connectionId?: string
}

/** Fills a new item that is not yet part of a project; it changes that item. */
export function applyOwnedSource(
  newItem: GearItem,
  source: GearSource | null | undefined,
  ownerStamp?: OwnerStamp,
): void {
  if (!source) return
  const deviceLibraryItemId = source.device_library_item_id ?? undefined
  const isShared = source._source === 'shared_connected_crew'
  // Any other source, such as a plain library device, says nothing about who supplies the row. It
  // passes on its library id if it has one, and the row's providers stay as they are.
  if (!isShared && source._source !== 'owned_user' && source._source !== 'owned_contact') {
    if (deviceLibraryItemId) newItem.deviceLibraryItemId = deviceLibraryItemId
    return
  }
  // Unlike the branch above, this overwrites the id even with undefined, so that row and
  // assignment agree on the device.
  newItem.deviceLibraryItemId = deviceLibraryItemId
  newItem.providerAssignments = [
    {
      id: generateId(),
      type: source._source as string,
      ownedGearItemId: source.id,
      deviceLibraryItemId,
      color: colorForKey(source.id),
      _priceHidden: !source._priceVisible,
      _sourceLabel: source._sourceLabel,
      ...(isShared ? lenderOf(source) : ownerStamp),
    },
  ]
}

/** Whom a row has to ask before it has the gear. */
const lenderOf = ({
  _sharedFromUserId,
  _sharedFromName,
  _connectionId,
}: Pick<GearSource, '_sharedFromUserId' | '_sharedFromName' | '_connectionId'>) => ({
  _sharedFromUserId,
  _sharedFromName,
  _connectionId,
  _requestStatus: 'not_requested',
})

export interface ChosenProvider extends OpenRecord {
  type: string
  rentalHouseIds?: string[]
  crewMemberId?: string
  /** The very item that a connection lends. */
  lent?: GearSource
}

export interface AddProviderOptions {
  ownedGear?: readonly OwnedGearItem[]
  ownedColorFor?: (ownedGearId: string) => string
  ownedSourceLabel?: string
  ownerStamp?: OwnerStamp
}

/** The item's providers with the chosen one behind them. Own gear that is out of service supplies nothing. */
export function addProviderAssignment(
  item: GearItem,
  provider: ChosenProvider,
  makeId: () => string,
  makeColor: () => string,
  { ownedGear = [], ownedColorFor, ownedSourceLabel, ownerStamp }: AddProviderOptions = {},
): ProviderAssignment[] {
  // Callers may say "owned" for short; assignments store "owned_user".
  const type = provider.type === 'owned' ? 'owned_user' : provider.type
  // A missing or zero quantity counts as 1. The colour is made once, so all houses of one rental
  // choice share it, while each gets an id of its own.
  const base = { type, quantity: item.quantity || 1, color: makeColor() }
  const present = item.providerAssignments ?? []
  // Each house gets a separate assignment with the full quantity: two houses for a row of 4 give
  // two assignments of 4. An empty list adds none.
  if (type === 'rental' && Array.isArray(provider.rentalHouseIds)) {
    return [
      ...present,
      ...provider.rentalHouseIds.map((house) => ({ ...base, id: makeId(), rentalHouseIds: [house] })),
    ]
  }
  const { lent } = provider
  // The connection already names the record, so nothing is matched against the user's own gear.
  if (lent) {
    const share = {
      ownedGearItemId: lent.id,
      deviceLibraryItemId: lent.device_library_item_id ?? undefined,
      _priceHidden: !lent._priceVisible,
      _sourceLabel: lent._sourceLabel,
      ...lenderOf(lent),
    }
    return [...present, { ...base, id: makeId(), ...share }]
  }
  // `clientProvider` is spread last, so its fields win over the base ones.
  if (type !== 'owned_user') {
    const { crewMemberId } = provider
    return [
      ...present,
      {
        ...base,
        id: makeId(),
        ...(crewMemberId && { crewMemberId }),
        ...(isClients(provider) && clientProvider),
      },
    ]
  }
  // Only the first match counts. Without a match the row still gets an "owned_user" assignment,
  // just with no record behind it.
  const [record] = matchOwnedGear(item, ownedGear)
  if (record && isOutOfService(record)) return present
  // The device named by the row goes before the one named by the record.
  const owned = record && {
    ownedGearItemId: record.id,
    deviceLibraryItemId: libraryIdOf(item) ?? libraryIdOf(record),
    ...(ownedColorFor && { color: ownedColorFor(record.id) }),
    ...(ownedSourceLabel && { _sourceLabel: ownedSourceLabel }),
  }
  // The order of the spreads matters: a colour from `ownedColorFor` has to replace the one in
  // `base`.
  return [...present, { ...base, id: makeId(), ...owned, ...ownerStamp }]
}

export interface AutoAssignOptions {
  deviceLibraryItemId?: string
  /** The owned-gear records of the item's device. */
  ownedRows: readonly (OwnedGearItem | null | undefined)[]
  color?: string
  sourceLabel?: string
  ownerStamp?: OwnerStamp
}

/**
 * The item supplied from the user's own gear; undefined when that is not possible or already decided. Whether worn gear
 * goes out is for a person to say.
 */
export function autoAssignOwnedProvider(
  item: GearItem | null | undefined,
  { deviceLibraryItemId, ownedRows, color, sourceLabel, ownerStamp }: AutoAssignOptions,
): GearItem | undefined {
  // Any assignment already present is a decision that must not be overruled.
  if (!item || item.providerAssignments?.length) return undefined
  const records = ownedRows.filter(
    (record): record is OwnedGearItem => !!record && !isOutOfService(record) && !isWorn(record),
  )
  // The 0 keeps an empty list from yielding -Infinity.
  const units = Math.max(0, ...records.map(ownedUnits))
  // Takes the record with the most units, the first one on a tie: of 2, 5 and 5 the second. Units
  // of several records are not added up.
  const record = records.find((candidate) => ownedUnits(candidate) === units)
  if (!record || units < 1) return undefined
  const libraryId = libraryIdOf(item) ?? deviceLibraryItemId
  // The quantity lies between 1 and what the record holds: a row of 8 with 5 owned is assigned 5,
  // a row of 0 is assigned 1.
  const assignment: ProviderAssignment = {
    id: generateId(),
    type: 'owned_user',
    quantity: Math.min(Math.max(1, Number(item.quantity) || 1), units),
    ownedGearItemId: record.id,
    ...(libraryId && { deviceLibraryItemId: libraryId }),
    ...(color && { color }),
    ...(sourceLabel && { _sourceLabel: sourceLabel }),
    ...ownerStamp,
  }
  return { ...item, providerAssignments: [assignment] }
}

export interface GearSetRowOptions {
  makeId: () => string
  colorFor: (key: string) => string
  ownedSourceLabel: string
  ownerStamp?: OwnerStamp
}

/** A gear set with the prices that follow from how it is priced. */
export interface PricedGearSet extends GearSet {
  _computedPricePerDay?: number | null
  _computedPricePerWeek?: number | null
  _computedPricePerMonth?: number | null
}

/** The rows of one of the user's gear sets; entries whose gear is gone are left out. */
export function gearSetToGearListRows(
  gearSet: PricedGearSet,
  ownedGear: readonly GearSource[],
  { makeId, colorFor, ownedSourceLabel, ownerStamp }: GearSetRowOptions,
): GearItem[] {
  const records = new Map(ownedGear.map((record) => [record.id, record]))
  // A computed price of 0 stands; only null or undefined falls back to the price stored with the
  // set.
  const shared = {
    _gearSetId: gearSet.id,
    _gearSetName: gearSet.name,
    _gearSetPricePerDay: gearSet._computedPricePerDay ?? gearSet.set_price_per_day,
    _gearSetPricePerWeek: gearSet._computedPricePerWeek ?? gearSet.set_price_per_week,
    _gearSetPricePerMonth: gearSet._computedPricePerMonth ?? gearSet.set_price_per_month,
    _gearSetUpdatedAt: gearSet.updated_at || nowIso(),
    _isGearSetItem: true,
    _fromOwnedGear: true,
  }
  return (gearSet.items ?? []).flatMap((entry) => {
    const record = records.get(entry.owned_gear_id ?? '')
    if (!record) return []
    const libraryId = record.device_library_item_id ?? ''
    const isLent = record._source === 'shared_connected_crew'
    // `shared` marks each row as owned gear, so the flag for a lent record has to come after it to
    // take effect. Only own records leave their id in `_ownedGearId`.
    return [
      {
        id: makeId(),
        name: record.label || record.personal_shareable_rental_label || 'Unknown Item',
        quantity: entry.quantity || 1,
        details: record.details ?? '',
        status: 'needed' as const,
        deviceLibraryItemId: libraryId,
        device_library_item_id: libraryId,
        ...shared,
        ...(isLent ? { _fromOwnedGear: false } : { _ownedGearId: record.id }),
        providerAssignments: [
          {
            id: makeId(),
            type: isLent ? 'shared_connected_crew' : 'owned_user',
            ownedGearItemId: record.id,
            deviceLibraryItemId: libraryId,
            color: colorFor(`owned-${record.id}`),
            _sourceLabel: isLent ? record._sourceLabel : ownedSourceLabel,
            ...(isLent ? lenderOf(record) : ownerStamp),
          },
        ],
      },
    ]
  })
}
