import { dayOf } from '@/data/accounting'
import type { CashBookEntry } from '@/data/records/cashBookEntries'
import type { CashRegister } from '@/data/records/cashRegisters'
import type { FiscalYear } from '@/data/records/fiscalYears'
import { isCashEntryLocked } from './isCashEntryLocked'

/** The last day up to which a till is closed, and what has closed it: a cash sheet, a locked entry or a locked year. */
export interface Closing {
  day: string
  closedBy: string
}

/** An entry on such a day would change balances that were handed out. */
export function closingOf(
  { id: registerId, closedUntil }: Pick<CashRegister, 'id' | 'closedUntil'>,
  entries: readonly CashBookEntry[],
  lockedYears: readonly Pick<FiscalYear, 'id' | 'end'>[] = [],
): Closing | null {
  const locked = entries
    .filter((entry) => entry.registerId === registerId && isCashEntryLocked(entry))
    .map(({ id, entryDate }) => ({ day: entryDate, closedBy: id }))
  const years = lockedYears.map(({ id, end }) => ({ day: end, closedBy: id }))
  const sheets = closedUntil ? [{ day: closedUntil, closedBy: registerId }] : []
  return [...sheets, ...locked, ...years].reduce<Closing | null>(
    (last, each) => (!last || each.day > last.day ? each : last),
    null,
  )
}

/** Whether a till takes no more entries on a day. Today it always does: cash that moves has to be written down. */
export const isDayClosed = (day: string, closing: Closing | null, now: string): boolean =>
  closing !== null && day <= closing.day && day < dayOf(now)

/** What another device wrote down before it heard that the cash sheet of that day was handed out. */
export const findLate = <Entry extends CashBookEntry>(
  { closedUntil }: Pick<CashRegister, 'closedUntil'>,
  entries: readonly Entry[],
): Entry[] =>
  entries.filter((entry) => !!closedUntil && entry.entryDate <= closedUntil && !isCashEntryLocked(entry))
