import { isOutOfService, isWorn } from '@/data/owned-gear'
import type { OwnedGearItem } from '@/data/records/ownedGear'
import { generateId } from '@/shared/utils/generateId'
import type { GearItem, LibraryItem } from '@/types'
import { withSlots } from './cameraSlots'
import { applyOwnedSource, autoAssignOwnedProvider, type GearSource } from './gearRows'
import { summarizeGearItem } from './gearSummary'
import { matchOwnedGear, type OwnerStamp } from './ownedAssignments'
import { colorForKey } from './providerPalette'

export interface RowOwner {
  /** What the user's own gear is called: "Owned". */
  sourceLabel: string
  ownerStamp?: OwnerStamp
}

interface RowSource {
  name: string
  quantity?: number
  details?: string
  /** The label of the camera that gets all units. */
  camera?: string
  device?: LibraryItem
  deviceId?: string
  ownedGear?: GearSource
  /** A person wants this very item of own gear, as it is. */
  isChosen?: boolean
}

/** A device as it was picked: one of the library, or own gear. */
interface Picked extends Pick<RowSource, 'name' | 'quantity' | 'device' | 'ownedGear'> {
  device_library_item_id?: string
}

/** The catalogue's notes speak to its editors, not to a rental house. */
const detailsOf = (device: LibraryItem | undefined) =>
  device?.details || summarizeGearItem(device?.isStock ? { ...device, notes: '' } : device)

/** A new row; what the user owns is on it as theirs without another step. */
export function makeRow(
  { name, quantity = 1, details, camera, device, deviceId = device?.id, ownedGear, isChosen }: RowSource,
  { sourceLabel, ownerStamp }: RowOwner,
  allOwnedGear: readonly OwnedGearItem[],
): GearItem {
  const item: GearItem = {
    id: generateId(),
    name,
    quantity,
    details: details || detailsOf(device),
    notes: '',
    status: 'needed',
    providerAssignments: [],
    ...(deviceId && { deviceLibraryItemId: deviceId }),
  }
  if (ownedGear && !deviceId && (isChosen || !(isOutOfService(ownedGear) || isWorn(ownedGear)))) {
    applyOwnedSource(
      item,
      ownedGear._source ? ownedGear : { ...ownedGear, _source: 'owned_user', _sourceLabel: sourceLabel },
      ownerStamp,
    )
  }
  const ownedRows = matchOwnedGear(item, allOwnedGear)
  const color = ownedRows[0] && colorForKey(ownedRows[0].id)
  const row = autoAssignOwnedProvider(item, { ownedRows, color, sourceLabel, ownerStamp }) ?? item
  return camera
    ? withSlots(
        row,
        Array.from({ length: quantity }, () => camera),
      )
    : row
}

/** New rows for picked devices; what has no name gives none. */
export const devicesToGearItems = (
  devices: readonly Picked[],
  owner: RowOwner,
  allOwnedGear: readonly OwnedGearItem[],
): GearItem[] =>
  devices
    .filter(({ name }) => name.trim())
    .map(({ device_library_item_id: deviceId, ...picked }) =>
      makeRow({ ...picked, name: picked.name.trim(), deviceId }, owner, allOwnedGear),
    )
