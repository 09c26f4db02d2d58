import { roundMoney } from '@common/money'
import { libraryIdOf } from '@/data/owned-gear'
import { mostOfRow } from '@/shared/utils/mostOfRow'
import type { GearItem, ProviderAssignment } from '@/types'
import { isSplit } from './assignments'

/** The units of each provider after the item's quantity changed; every provider keeps at least one. */
function splitQuantity(item: GearItem, assignments: ProviderAssignment[], quantity: number) {
  const [only] = assignments
  if (only && assignments.length === 1) {
    // Whoever owns three of five has no fourth because six are needed.
    const most = isSplit(item) ? Number(only.quantity) : quantity
    return [{ ...only, quantity: Math.min(most, quantity) }]
  }
  const units = assignments.map((assignment) => Number(assignment.quantity) || 0)
  const sum = units.reduce((total, count) => total + count, 0)
  if (!sum) return assignments
  let given = 0
  return assignments.map((assignment, index) => {
    const isLast = index === assignments.length - 1
    const share = isLast ? quantity - given : Math.round(((units[index] as number) / sum) * quantity)
    const next = Math.max(1, share)
    given += next
    return { ...assignment, quantity: next }
  })
}

/** An item with another quantity, its providers included. */
export function withQuantity(item: GearItem, value: unknown): GearItem {
  const number = Number(value)
  const quantity = number >= 1 && Number.isFinite(number) ? Math.min(number, mostOfRow) : 1
  const { providerAssignments } = item
  return {
    ...item,
    quantity,
    ...(Array.isArray(providerAssignments) &&
      providerAssignments.length > 0 && {
        providerAssignments: splitQuantity(item, providerAssignments, quantity),
      }),
  }
}

/**
 * An item of which more or fewer are needed: what a rental house asks for its units by an offer follows. A price that
 * somebody typed stays.
 */
export function withNeededQuantity(item: GearItem, value: unknown): GearItem {
  const next = withQuantity(item, value)
  const before = item.providerAssignments
  if (next.quantity === item.quantity || !Array.isArray(next.providerAssignments)) return next
  return {
    ...next,
    providerAssignments: next.providerAssignments.map((supplier, place) => {
      const { type, agreedRate, customRate } = supplier ?? {}
      const units = before?.[place]?.quantity || item.quantity
      if (type !== 'rental' || !agreedRate || agreedRate !== customRate || !units) return supplier
      const rate = roundMoney((agreedRate * (supplier.quantity ?? next.quantity)) / units, 4)
      return { ...supplier, customRate: rate, agreedRate: rate }
    }),
  }
}

/** An item with one field changed as a person types it. */
export function withItemField(item: GearItem, field: string, value: unknown): GearItem {
  if (field === 'quantity') return withNeededQuantity(item, value)
  if (field !== 'name') return { ...item, [field]: value }
  // A row under another name no longer stands for its device, yet a generated one is still found by the old name.
  const { deviceLibraryItemId, device_library_item_id, ...rest } = item
  const next = { ...rest, name: value as string }
  if (item.source === 'camera-package') next.generatedAs ??= { name: item.name }
  return next
}

/** The row under the name that it had before, and for the device that it stood for then. */
export function withNameOf(item: GearItem, before: GearItem): GearItem {
  const { name, deviceLibraryItemId, device_library_item_id } = before
  const device = libraryIdOf(before)
  // A row may have got its device meanwhile.
  if (item.name === name && (!device || libraryIdOf(item) === device)) return item
  return {
    ...item,
    name,
    ...(deviceLibraryItemId && { deviceLibraryItemId }),
    ...(device_library_item_id && { device_library_item_id }),
  }
}

/** The row for itself, outside its gear set. */
export function withoutSet(item: GearItem): GearItem {
  const {
    _gearSetId,
    _gearSetName,
    _gearSetPricePerDay,
    _gearSetPricePerWeek,
    _gearSetPricePerMonth,
    _isGearSetItem,
    ...rest
  } = item
  return rest as GearItem
}

/** The rows of a category after a gear set in it was dissolved. */
export const ungroupRows = (items: GearItem[], setId: string): GearItem[] =>
  items.map((item) => (item._gearSetId === setId ? withoutSet(item) : item))
