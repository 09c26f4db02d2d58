import { unratedPlaces, withRates } from '@/data/billing'
import { expenses } from '@/data/records/expenses'
import { getLocale, translate } from '@/i18n'
import { formatSum } from '@/shared/utils/readAmount'
import { getRecord, inOneStep, loadRecords, offerUndo } from '../records'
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

function takeRates(
  { expense, trip }: NonNullable<ReturnType<typeof draftedTrip>>,
  found: Parameters<typeof withRates>[1],
): void {
  const changes = inOneStep(() =>
    bookTrip({ ...trip, ...withRates(trip, found) }, expense.linkedProjectId ?? null),
  )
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
