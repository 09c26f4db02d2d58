import { type GearTitle, libraryIdOf, ownedGearTitle } from '@/data/owned-gear'
import { colorForKey, type OwnerStamp } from '@/data/projects'
import type { Quote } from '@/data/records/customerQuotes'
import type { GearSet } from '@/data/records/gearSets'
import type { OwnedGearItem } from '@/data/records/ownedGear'
import { generateId } from '@/shared/utils/generateId'
import type { GearItem } from '@/types'

interface ItemOptions {
  /** The set that it came in. */
  set?: Pick<GearSet, 'id' | 'name'> | undefined
  ownerStamp?: OwnerStamp | undefined
  /** What is made for the same thing on two devices has one id. */
  makeId?: ((what: string) => string) | undefined
  titleOf?: GearTitle | undefined
}

/** Own gear as a row of a project's list, supplied by its owner. */
export function ownedGearToProjectItem(
  gear: OwnedGearItem,
  quantity: number,
  { set, ownerStamp, makeId = generateId, titleOf = ownedGearTitle }: ItemOptions = {},
): GearItem {
  const { id = '', personal_shareable_rental_label: shared } = gear
  const units = quantity > 0 ? quantity : 1
  const device = libraryIdOf(gear)
  const deviceLibraryItemId = device && { deviceLibraryItemId: device }
  return {
    id: makeId(`gear ${id}`),
    name: shared || titleOf(gear),
    quantity: units,
    details: '',
    status: 'needed',
    ...deviceLibraryItemId,
    providerAssignments: [
      {
        id: makeId(`provider ${id}`),
        type: 'owned_user',
        ownedGearItemId: id,
        quantity: units,
        ...deviceLibraryItemId,
        color: colorForKey(id),
        ...ownerStamp,
      },
    ],
    _fromOwnedGear: true,
    _ownedGearId: id,
    ...(set && { _gearSetId: set.id, _gearSetName: set.name ?? '', _isGearSetItem: true }),
  }
}

interface GearContext extends Pick<ItemOptions, 'ownerStamp' | 'makeId' | 'titleOf'> {
  ownedGear: readonly OwnedGearItem[]
  gearSets: readonly GearSet[]
}

/**
 * The own gear that these lines rent out, each item once: its first quantity counts. Pass only the lines that the
 * customer chose. Warnings name what is gone, such as "set:17".
 */
export function quoteLinesToProjectGear(
  { lineItems = [] }: Pick<Quote, 'lineItems'>,
  { ownedGear, gearSets, ...options }: GearContext,
): { items: GearItem[]; warnings: string[] } {
  const gear = new Map(ownedGear.map((item) => [item.id, item]))
  const sets = new Map(gearSets.map((set) => [set.id, set]))
  const items = new Map<string, GearItem>()
  const warnings: string[] = []
  const add = (id: string | undefined, quantity: number, set?: GearSet) => {
    const item = gear.get(id ?? '')
    if (!item) warnings.push(`ownedGear:${id || 'unknown'}`)
    else if (!items.has(item.id))
      items.set(item.id, ownedGearToProjectItem(item, quantity, { ...options, set }))
  }
  for (const { gearRef } of lineItems) {
    if (!gearRef?.id) continue
    const { kind, id, baseQuantity = 1 } = gearRef
    const set = sets.get(id)
    if (kind !== 'gearSet') add(id, baseQuantity)
    else if (!set) warnings.push(`set:${id}`)
    else {
      for (const { owned_gear_id, quantity = 1 } of set.items ?? [])
        add(owned_gear_id, (quantity > 0 ? quantity : 1) * baseQuantity, set)
    }
  }
  return { items: [...items.values()], warnings }
}
