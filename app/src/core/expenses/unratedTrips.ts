import { unratedPlaces, withRates } from '@/data/billing'
import { type Expense, expenses } from '@/data/records/expenses'
import { timeEntries } from '@/data/records/timeEntries'
import { getLocale, translate } from '@/i18n'
import { formatSum } from '@/shared/utils/readAmount'
import { getRecord, getRecords, inOneStep, loadRecords, offerUndo, updateRecord } from '../records'
import { isWeekLocked } from '../time-tracking/isWeekLocked'
import { findTripRates } from './findRates'
import { bookTrip, tripOf } from './trips'
import { keepUnratedTrips, readUnratedTrips } from './unratedTripIds'

/** The trip of a draft: what is closed never changes by itself. */
function draftedTrip(id: string) {
  const expense = getRecord(expenses, id)
  const isOpen = expense?.travel && !expense.deleted && (expense.status ?? 'draft') === 'draft'
  return isOpen ? { expense, trip: tripOf(expense) } : null
}

/** A trip that was just booked gets the rates of its places, now or as soon as there is a network. */
export function awaitTripRates(id: string): void {
  const drafted = draftedTrip(id)
  if (!drafted || !unratedPlaces(drafted.trip).length) return
  keepUnratedTrips([...new Set([...readUnratedTrips(), id])])
  void rateBookedTrips()
}

export async function rateBookedTrips(): Promise<void> {
  await loadRecords(expenses)
  for (const id of readUnratedTrips()) {
    const begun = draftedTrip(id)
    const { found, isComplete } = begun ? await findTripRates(begun.trip) : { found: null, isComplete: true }
    // Somebody may have edited or closed it while the answer was on its way.
    const current = draftedTrip(id)
    if (current && found?.size) takeRates(current, found)
    if (isComplete) keepUnratedTrips(readUnratedTrips().filter((other) => other !== id))
  }
}

/** Days of a timesheet that got their part of the trip get that of the new rates. What somebody typed there stays. */
function followRates(before: Expense): void {
  const sheetId = getRecord(timeEntries, before.linkedTimeEntryId ?? '')?.timesheetProjectId
  const amountsOf = (expense: Expense | undefined) =>
    new Map(expense?.travel?.computedBreakdown?.details?.map(({ date, dayAmount }) => [date, dayAmount]))
  const was = amountsOf(before)
  const now = amountsOf(getRecord(expenses, before.id))
  for (const { id, date, timesheetProjectId, perDiem, deleted } of getRecords(timeEntries)) {
    const isFilled = Number(perDiem) > 0 && Number(perDiem) === was.get(date)
    if (!sheetId || timesheetProjectId !== sheetId || deleted || !isFilled) continue
    if (!isWeekLocked(sheetId, date)) updateRecord(timeEntries, id, { perDiem: now.get(date) })
  }
}

function takeRates(
  { expense, trip }: NonNullable<ReturnType<typeof draftedTrip>>,
  found: Parameters<typeof withRates>[1],
): void {
  const changes = inOneStep(() => {
    bookTrip({ ...trip, ...withRates(trip, found) }, expense.linkedProjectId ?? null)
    followRates(expense)
  })
  const { amountEur = 0 } = getRecord(expenses, expense.id) ?? {}
  if (amountEur === expense.amountEur) return
  const values = { places: [...found.keys()].join(', '), amount: formatSum(amountEur, getLocale()) }
  offerUndo(
    translate(
      'accounting.travel.ratesFound',
      'The per diems of {places} are known now: the trip comes to {amount} €.',
      values,
    ),
    changes,
  )
}
