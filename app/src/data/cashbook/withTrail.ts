import type { CashBookEntry } from '@/data/records/cashBookEntries'
import { stableId } from '@/shared/utils/stableId'

/** What people may edit until the lock. */
const toldFields = [
  'entryDate',
  'type',
  'direction',
  'amountGross',
  'vatRate',
  'description',
  'counterparty',
  'categoryId',
] as const

export interface CashEntryChange {
  field: (typeof toldFields)[number]
  from: string | number | null
  to: string | number | null
}

/** Only transfers have a direction of their own; other kinds say by themselves where the money went. */
const readField = (entry: CashBookEntry, field: CashEntryChange['field']) =>
  (field === 'direction' && entry.type !== 'transfer' ? null : entry[field]) ?? null

/** An edited entry that still knows what it said before. */
export function withTrail(
  before: CashBookEntry,
  after: CashBookEntry,
  { now, currentUid = null }: { now: string; currentUid?: string | null | undefined },
): CashBookEntry {
  const changes = toldFields.flatMap((field): CashEntryChange[] => {
    const from = readField(before, field)
    const to = readField(after, field)
    return from === to ? [] : [{ field, from, to }]
  })
  if (!changes.length) return after
  const { id, statusEvents = [] } = before
  const event = {
    id: stableId(`edited ${id} ${statusEvents.length} ${JSON.stringify(changes)}`),
    at: now,
    byUid: currentUid,
    action: 'edited',
    changes,
  }
  return { ...after, statusEvents: [...statusEvents, event] }
}
