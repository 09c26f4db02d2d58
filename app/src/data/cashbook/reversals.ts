import type { CashBookEntry } from '@/data/records/cashBookEntries'
import { isEqual } from '@/shared/utils/difference'
import { isCashEntryLocked } from './isCashEntryLocked'

const negated = (amount: number | null) => (typeof amount === 'number' ? 0 - amount : amount)

/** What a reversal does to the till and to taxes: the opposite of its entry. */
export const oppositeOf = ({ type, amountGross, direction, vatRate, ...entry }: CashBookEntry) => ({
  type,
  amountGross,
  direction: direction === 'in' ? ('out' as const) : ('in' as const),
  vatRate,
  netAmount: negated(entry.netAmount),
  vatAmount: negated(entry.vatAmount),
})

/** Another device may have corrected an entry while this one was reversed: all of it goes back, whatever it says by now. */
export function followReversed(entries: readonly CashBookEntry[], now: string): readonly CashBookEntry[] {
  const reversals = entries.filter((entry) => entry.reversalOfId && !isCashEntryLocked(entry))
  if (!reversals.length) return entries
  const byId = new Map(entries.map((entry) => [entry.id, entry]))
  const changed = new Map(
    reversals.flatMap((reversal) => {
      const reversed = byId.get(reversal.reversalOfId ?? '')
      const next = reversed && { ...reversal, ...oppositeOf(reversed) }
      return next && !isEqual(next, reversal) ? [[reversal.id, { ...next, updatedAt: now }] as const] : []
    }),
  )
  return changed.size ? entries.map((entry) => changed.get(entry.id) ?? entry) : entries
}
