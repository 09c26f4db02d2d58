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

/** An edited entry that still knows what it said before. */
export function withTrail(
  before: CashBookEntry,
  after: CashBookEntry,
  { now, currentUid = null }: { now: string; currentUid?: string | null | undefined },
): CashBookEntry {
  const changes = toldFields.flatMap((field): CashEntryChange[] => {
    const [from, to] = [before[field] ?? null, after[field] ?? null]
    // Another kind of entry says by itself where the money went.
    const isImplied = field === 'direction' && before.type !== after.type
    return from === to || isImplied ? [] : [{ field, from, to }]
  })
  if (!changes.length) return after
  const { id, statusEvents = [] } = before
  const event = {
    id: stableId(`edited ${id} ${statusEvents.length} ${JSON.stringify(changes)}`),
    ...{ at: now, byUid: currentUid, action: 'edited', changes },
  }
  return { ...after, statusEvents: [...statusEvents, event] }
}
