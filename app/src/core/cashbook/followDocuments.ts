import { actingUid } from '@/data/auth'
import {
  followReversed,
  lockOldEntries,
  movesCash,
  reconcileCashReflections,
  reflectSources,
  renumberDoubled,
} from '@/data/cashbook'
import type { Changes } from '@/data/changes'
import { cashBookEntries } from '@/data/records/cashBookEntries'
import { cashRegisters } from '@/data/records/cashRegisters'
import { type Expense, expenses } from '@/data/records/expenses'
import { type Invoice, invoices } from '@/data/records/invoices'
import { nowIso } from '@/shared/utils/plain'
import {
  addFollower,
  getLoaded,
  getRecords,
  inOneStep,
  loadRecords,
  updateRecords,
  whenCaughtUp,
} from '../records'
import { lockedYearsOf } from './lockedYears'

const circumstances = () => ({
  registers: getRecords(cashRegisters),
  currentUid: actingUid(),
  now: nowIso(),
  lockedYearsOf,
})

/** Documents that are gone stand for nothing: marked so, they take their entries along. */
const documentsIn = <T extends { id: string }>(changes: Changes, key: string) =>
  changes.flatMap(({ key: changed, before, after }) =>
    changed === key && (movesCash(before ?? {}) || movesCash(after ?? {}))
      ? [(after ?? { ...before, deleted: true }) as unknown as T]
      : [],
  )

function follow(changes: Changes): void {
  const sources = {
    expenses: documentsIn<Expense>(changes, expenses.key),
    invoices: documentsIn<Invoice>(changes, invoices.key),
  }
  if (sources.expenses.length || sources.invoices.length)
    updateRecords(cashBookEntries, (entries) =>
      // A document that comes back brings its entry along, whose number another one may have by now.
      renumberDoubled(reflectSources(sources, { ...circumstances(), entries })),
    )
}

let isFollowing = false

/** Makes the tills hold what documents say was paid in cash, from now on and in the step that says so. */
export async function followDocuments(): Promise<void> {
  await loadRecords(cashBookEntries)
  if (isFollowing) return
  isFollowing = true
  addFollower({ keys: [expenses.key, invoices.key], follow })
}

/**
 * Looks through the whole book, after others have written into it: documents without their entry, reversals of what was
 * corrected meanwhile, numbers that two devices gave, and what is old enough to be locked.
 */
export async function checkCashBook(): Promise<void> {
  await whenCaughtUp()
  await Promise.all([cashBookEntries, expenses, invoices].map((kind) => loadRecords(kind)))
  const { currentUid, now, ...others } = circumstances()
  const sources = { expenses: getLoaded(expenses), invoices: getLoaded(invoices) }
  inOneStep(
    () =>
      updateRecords(cashBookEntries, (entries) =>
        lockOldEntries(
          renumberDoubled(
            followReversed(
              reconcileCashReflections(entries, { ...sources, ...others, currentUid, now }),
              now,
            ),
          ),
          { now, currentUid },
        ),
      ),
    { isAutomatic: true },
  )
}
