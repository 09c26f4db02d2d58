import type { FiscalYear } from '@/data/records/fiscalYears'
import type { JournalEntry } from '@/data/records/journalEntries'
import { compareTexts } from '@/shared/utils/compareTexts'
import type { BilanzModel } from '../model'
import { carryForward } from './carryForward'
import { doubledBeginnings } from './fiscalYears'

export type LockProblem = 'locked' | 'begunTwice' | 'running' | 'earlierOpen' | 'unbalanced' | 'failed'

/** Why a year can't be locked yet. */
export function whyNotLockable(
  { fiscalYear, consistency, failed }: BilanzModel,
  { fiscalYears, today }: { fiscalYears: readonly FiscalYear[]; today: string },
): LockProblem | null {
  if (fiscalYear.closedAt) return 'locked'
  if (doubledBeginnings(fiscalYears).length) return 'begunTwice'
  if (fiscalYear.end >= today) return 'running'
  if (fiscalYears.some(({ start, closedAt }) => start < fiscalYear.start && !closedAt)) return 'earlierOpen'
  if (failed.length) return 'failed'
  return consistency.isConsistent ? null : 'unbalanced'
}

/**
 * The journal of a year as it will stand for good, numbered without a gap, and the entries with which the next one
 * begins. Two devices that lock it at the same time give the same numbers.
 */
export function planLock(
  {
    journal,
    storedJournal,
    chart,
    fiscalYear,
  }: Pick<BilanzModel, 'journal' | 'storedJournal' | 'chart' | 'fiscalYear'>,
  next: FiscalYear,
  { companyId, nowIso }: { companyId: string; nowIso: string },
) {
  // What comes from invoices and receipts is booked with the lock, behind what somebody has posted on the same day.
  const stored = new Set(storedJournal)
  const postedAt = (entry: JournalEntry) => (stored.has(entry) ? entry.createdAt : nowIso)
  const inBookOrder = (one: JournalEntry, other: JournalEntry) =>
    compareTexts(one.date, other.date) ||
    compareTexts(postedAt(one), postedAt(other)) ||
    compareTexts(one.id, other.id)
  const closed = journal.toSorted(inBookOrder).map(
    (entry, index): JournalEntry => ({
      ...entry,
      fiscalYearId: fiscalYear.id,
      journalNo: index + 1,
      festgeschrieben: true,
    }),
  )
  return { closed, opening: carryForward(journal, chart, { companyId, fiscalYear: next, nowIso }) }
}
