/*
 * Fills in and freezes the lines of a rental when it becomes accepted, and tells later how lines
 * differ from such a snapshot. Writes go through withAcceptedLines, which first has
 * attachGearComponents copy parts from the gear and then, on the change into an accepted status,
 * stores the lines as itemsSnapshotAtConfirmed. The functions change no input: what differs comes
 * back as a copy.
 */
import type { OwnedGearItem } from '@/data/records/ownedGear'
import type {
  RentalItemComponent,
  RentalTransaction,
  RentalTransactionItem,
} from '@/data/records/rentalTransactions'
import { isEqual } from '@/shared/utils/difference'
import { isRecord } from '@/shared/utils/plain'
import { hasId, list, text, trimmedText } from '@/shared/utils/shape'
import { isAccepted } from './lifecycle'

type Line = RentalTransactionItem

const comparedFields = ['gear_id', 'name', 'description', 'quantity', 'price', 'discount', 'note'] as const
export type ComparedField = (typeof comparedFields)[number]

export interface ItemsDiff {
  added: Line[]
  removed: Line[]
  modified: { id: string; fields: ComparedField[]; snapshotItem: Line; currentItem: Line }[]
}

/**
 * Entries that are no records or fail hasId drop out, so both sides may be missing or malformed.
 * Of lines with the same id the last one counts.
 */
const byId = (lines: unknown) =>
  new Map(
    list<Line>(lines)
      .filter((line) => isRecord(line) && hasId(line))
      .map((line) => [line.id, line]),
  )

/** What became of the lines since they were accepted. */
export function diffItemsById(snapshot: unknown, current: unknown): ItemsDiff {
  const before = byId(snapshot)
  const after = byId(current)
  const difference: ItemsDiff = { added: [], removed: [], modified: [] }
  for (const [id, currentItem] of after) {
    const snapshotItem = before.get(id)
    if (!snapshotItem) {
      difference.added.push(currentItem)
      continue
    }
    // Fields outside comparedFields, such as components, never make a line count as modified.
    const fields = comparedFields.filter((field) => !isEqual(snapshotItem[field], currentItem[field]))
    if (fields.length) difference.modified.push({ id, fields, snapshotItem, currentItem })
  }
  for (const [id, line] of before) {
    if (!after.has(id)) difference.removed.push(line)
  }
  return difference
}

/** A part as lines keep it; null without a name. */
export function normalizeItemComponent(entry: unknown): RentalItemComponent | null {
  const name = isRecord(entry) ? trimmedText(entry.name) : ''
  if (!isRecord(entry) || !name) return null
  // "2.9" becomes 2. NaN and 0 turn into 1 by the `||`, and a negative number such as -3 is lifted
  // to 1 by Math.max.
  const quantity = Math.trunc(Number.parseFloat(String(entry.quantity)))
  return { id: text(entry.id), name, quantity: Math.max(1, quantity || 1) }
}

export type GearById = ReadonlyMap<string, Pick<OwnedGearItem, 'components'>>

/** Gives each line without parts of its own those of its item, as they are when the sub-rental is accepted. */
export function attachGearComponents(
  rental: RentalTransaction,
  status: RentalTransaction['status'],
  gear: GearById | undefined,
): RentalTransaction {
  if (!isRecord(rental) || !isAccepted(status) || !gear || !rental.items?.length) return rental
  let isChanged = false
  const items = rental.items.map((line) => {
    // Even an empty array counts as parts of its own, so a line whose parts were all taken out
    // doesn't get them back.
    if (!isRecord(line) || Array.isArray(line.components)) return line
    const parts = list(gear.get(line.gear_id ?? '')?.components)
    const components = parts.flatMap((part) => normalizeItemComponent(part) ?? [])
    if (!components.length) return line
    isChanged = true
    return { ...line, components }
  })
  return isChanged ? { ...rental, items } : rental
}

/** Whatever writes a sub-rental runs this: being accepted keeps its lines as they are, and later ones get their parts. */
export function withAcceptedLines(
  before: RentalTransaction | undefined,
  after: RentalTransaction,
  gear: GearById,
): RentalTransaction {
  // This has to come before the snapshot, or the snapshot would lack the parts.
  const next = attachGearComponents(after, after.status, gear)
  // Saving a rental that was accepted before takes no new snapshot; otherwise later changes would
  // vanish from the comparison.
  const isNew = isAccepted(after.status) && !isAccepted(before?.status)
  return isNew ? { ...next, itemsSnapshotAtConfirmed: next.items ?? [] } : next
}
