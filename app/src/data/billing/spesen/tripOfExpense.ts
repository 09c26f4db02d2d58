import { roundMoney } from '@common/money'
import type { TravelDetails } from '@/data/records/expenses'
import { calculateSpesen, isOneNight } from './calculateSpesen'
import type { MealChoice, SpesenInput, SpesenTrip } from './spesenTrip'

/** What a booked trip was computed from. */
const inputOf = ({
  startAt,
  endAt,
  legs,
  mealsProvided,
  lodging,
  hasWorkedNight = false,
}: TravelDetails): SpesenInput => ({
  startAt: startAt ?? '',
  endAt: endAt ?? '',
  legs: (legs ?? []) as SpesenInput['legs'],
  mealsProvided: (mealsProvided ?? []) as SpesenInput['mealsProvided'],
  lodging: (lodging ?? { mode: 'none' }) as SpesenInput['lodging'],
  hasWorkedNight,
})

/** A booked trip as its form shows it. */
export function tripOfExpense(id: string, travel: TravelDetails, name = ''): SpesenTrip {
  const { startAt, endAt, legs, mealsProvided, lodging, hasWorkedNight } = inputOf(travel)
  const [first] = legs
  const meals = mealsProvided.map(({ date, ...choice }): [string, MealChoice] => [date, choice])
  return {
    id,
    name,
    status: 'ended',
    closedBy: 'manual',
    createdAt: startAt,
    updatedAt: startAt,
    startDate: startAt.slice(0, 10),
    startTime: startAt.slice(11, 16),
    endDate: endAt.slice(0, 10),
    endTime: endAt.slice(11, 16),
    originLabel: first?.from ?? '',
    destinationLabel: first?.to ?? '',
    country: first?.country || 'DE',
    city: first?.city ?? '',
    ...(first?.ratesOf !== undefined && { ratesOf: first.ratesOf }),
    homeBaseSnapshot: null,
    openedFromEntryId: null,
    openedFromProjectId: null,
    openedFromDate: null,
    mealOverrides: Object.fromEntries(meals),
    lodgingMode: lodging.mode,
    // Longer and shorter trips have no answer yet: the form proposes one once they are one night.
    ...(isOneNight(startAt, endAt) && { hasWorkedNight }),
    lodgingActual: lodging.mode === 'actual' ? lodging.actualAmountEur : null,
    lodgingExpenseId: lodging.mode === 'actual' ? (lodging.linkedReceiptExpenseId ?? null) : null,
    returnPromptDismissedDates: [],
    legs: legs.length > 1 ? legs : [],
  }
}

export type TripCheck =
  { state: 'match' } | { state: 'mismatch'; recomputed: number } | { state: 'error'; message: string }

/** Whether a booked trip still comes to what it says, to the cent. */
export function recheckTravelExpense(travel: TravelDetails): TripCheck {
  try {
    const recomputed = calculateSpesen(inputOf(travel)).total
    const cents = (amount: number) => Math.round(roundMoney(amount) * 100)
    const difference = Math.abs(cents(recomputed) - cents(travel.computedBreakdown?.total ?? 0))
    return difference > 1 ? { state: 'mismatch', recomputed } : { state: 'match' }
  } catch (error) {
    return {
      state: 'error',
      message: error instanceof Error && error.message ? error.message : 'unknown error',
    }
  }
}
