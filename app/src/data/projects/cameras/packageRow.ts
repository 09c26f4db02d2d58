import type { GearItem, GeneratedAs } from '@/types'
import type { PackageCard } from '../gear-list/findOrCreateCategory'
import { withNeededQuantity } from '../gear-list/gearItemOps'
import type { GearNeed } from './packageGearNeeds'

/** The needs of several packages for one row. */
export interface CollectedNeed extends GearNeed {
  card?: PackageCard
  /** The only package that it is for, where its row stands apart from that of the others. */
  packageId?: string
  /** Units that rows of people provide, on top of `quantity`. */
  typedUnits?: number
}

/** Marks the rows that packages write. */
export const packageSource = 'camera-package'

export const sameList = (a: readonly unknown[] | undefined, b: readonly unknown[] | undefined) =>
  a?.length === b?.length && !!a?.every((entry, index) => entry === b?.[index])

/** The number that a person put in place of the one that the packages ask for. */
export function ownQuantityOf({ quantity, generatedAs: was }: GearItem): number | undefined {
  if (was?.quantity === undefined) return undefined
  return quantity !== was.quantity || quantity === was.ownQuantity ? quantity : undefined
}

/** How many the packages ask for, where a person typed another number. */
export const neededQuantity = (row: GearItem): number | undefined =>
  row.source === packageSource && row.generatedAs?.quantity !== row.quantity
    ? row.generatedAs?.quantity
    : undefined

/** What the row takes over from the package: only what the package itself changed since it was last written. */
export function updateRow(row: GearItem, need: CollectedNeed): GearItem {
  const before = row.generatedAs
  const { quantity, details, cameras, typedUnits, packageId, isTyped } = need
  const packageCardId = need.card?.packageCardId
  const isNew = need.forceQuantity && before?.quantity !== quantity
  // The later of two numbers that people typed counts. Where a camera leaves, nobody has typed one.
  const isLeaving = cameras.length < (before?.cameras?.length ?? 0)
  const ownQuantity = isNew && isTyped && !isLeaving ? undefined : ownQuantityOf(row)
  const says: GeneratedAs = {
    name: need.name,
    category: need.category,
    ...(packageCardId && { packageCardId }),
    ...(packageId && { packageId }),
    ...(need.forceQuantity ? { quantity } : before?.quantity !== undefined && { quantity: before.quantity }),
    ...(ownQuantity !== undefined && { ownQuantity }),
    ...(typedUnits && { typedUnits }),
    ...(details !== undefined && { details }),
    cameras,
  }
  let next = row
  if (isNew && ownQuantity === undefined && row.quantity !== quantity)
    next = withNeededQuantity(next, quantity)
  if (details !== undefined && before?.details !== details && (row.details ?? '') !== details)
    next = { ...next, details }
  if (!sameList(before?.cameras, cameras) && !sameList(row.cameraAssignments, cameras))
    next = { ...next, cameraAssignment: cameras[0] ?? '', cameraAssignments: cameras }
  const isLinked = row.deviceLibraryItemId || row.device_library_item_id
  if (need.deviceLibraryItemId && !isLinked && row.name === need.name)
    next = { ...next, deviceLibraryItemId: need.deviceLibraryItemId }
  const fields = [
    'name',
    'category',
    'packageCardId',
    'packageId',
    'quantity',
    'ownQuantity',
    'typedUnits',
    'details',
  ] as const
  const isUnchanged =
    before && sameList(before.cameras, cameras) && fields.every((field) => before[field] === says[field])
  return isUnchanged ? next : { ...next, generatedAs: says }
}

export const newRow = (id: string, need: CollectedNeed): GearItem =>
  updateRow(
    {
      id,
      name: need.name,
      quantity: need.quantity,
      details: need.details ?? '',
      notes: '',
      status: 'needed',
      deviceLibraryItemId: need.deviceLibraryItemId ?? '',
      providerAssignments: [],
      source: packageSource,
      cameraAssignment: need.cameras[0] ?? '',
      cameraAssignments: need.cameras,
    },
    need,
  )
