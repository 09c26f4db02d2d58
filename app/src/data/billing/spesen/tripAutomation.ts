import { dayNumber, toDay } from '@common/wallTime'
import type { Expense } from '@/data/records/expenses'
import type { TimeEntry } from '@/data/records/timeEntries'
import { isTravelDay } from '@/data/time-tracking'
import { generateId } from '@/shared/utils/generateId'
import { isOneNight, longerDayOfNight } from './calculateSpesen'
import type { SpesenSettings } from './spesenAutomationSettings'
import type { MealChoice, SpesenBreakdown, SpesenInput, SpesenTrip, TripLeg } from './spesenTrip'
import { momentOf, stopsOf, withStops } from './tripStops'

const isTime = (value: unknown): value is string =>
  typeof value === 'string' && /^([01]\d|2[0-3]):[0-5]\d$/.test(value)

type DayStart = Pick<TimeEntry, 'date' | 'travelStart' | 'callTime'>

/** When the journey of a travel day began, as far as the day says so. */
const startOfJourney = ({ travelStart, callTime }: DayStart) => [travelStart, callTime].find(isTime)

/** Whether a day began before a trip was over. Of two nights in a row, the second is no part of the first. */
const beganBefore = (day: DayStart, endAt: string) =>
  momentOf(day.date, startOfJourney(day) ?? '00:00') < endAt

interface NewTrip {
  entry: TimeEntry
  project?: { id: string } | null
  settings: SpesenSettings
  nowIso: string
  id?: string
}

export function createSpesenTrip({ entry, project, settings, nowIso, id }: NewTrip): SpesenTrip {
  const { homeBase, defaultCountry, defaultCity } = settings
  return {
    id: id || generateId(),
    status: 'open',
    startDate: entry.date,
    startTime: startOfJourney(entry) ?? '08:00',
    endDate: null,
    endTime: null,
    closedBy: null,
    originLabel: homeBase?.label ?? '',
    destinationLabel: placeOf(entry),
    country: defaultCountry || 'DE',
    city: defaultCity || '',
    ratesOf: null,
    homeBaseSnapshot: homeBase && { ...homeBase },
    openedFromEntryId: entry.id,
    openedFromProjectId: entry.timesheetProjectId || project?.id || null,
    openedFromDate: entry.date,
    mealOverrides: {},
    lodgingMode: 'none',
    lodgingActual: null,
    returnPromptDismissedDates: [],
    name: '',
    createdAt: nowIso,
    updatedAt: nowIso,
  }
}

/** A trip that was booked covers its days: they open no second one. */
export const isTripBooked = (day: DayStart, expenses: readonly Expense[]) =>
  expenses.some(({ kind, deleted, travel }) => {
    if (kind !== 'travel' || deleted || !travel?.startAt) return false
    const { startAt, endAt = startAt, hasWorkedNight } = travel
    const isWithin = startAt.slice(0, 10) <= day.date && day.date <= endAt.slice(0, 10)
    return isWithin && (!hasWorkedNight || beganBefore(day, endAt))
  })

export type TripPrompt =
  { type: 'returnPrompt'; date: string; entryId: string } | { type: 'open'; entry: TimeEntry }

const daysBack = 3
const daysAhead = 1

/** What the timesheet says about trips that nobody has answered yet. */
export function nextTripPrompt({
  entries,
  trip,
  settings,
  expenses,
  todayDate,
}: {
  entries: readonly TimeEntry[]
  trip: SpesenTrip | null
  settings: SpesenSettings
  expenses: readonly Expense[]
  todayDate: string
}): TripPrompt | null {
  const earliest = (isWanted: (entry: TimeEntry) => boolean) =>
    entries
      .filter((entry) => !entry.deleted && isTravelDay(entry.dayType) && isWanted(entry))
      .reduce<TimeEntry | null>((first, entry) => (first && first.date <= entry.date ? first : entry), null)
  if (trip?.status === 'open') {
    const back = earliest(
      ({ date }) =>
        date > trip.startDate && date <= todayDate && !trip.returnPromptDismissedDates.includes(date),
    )
    return back && { type: 'returnPrompt', date: back.date, entryId: back.id }
  }
  if (trip || !settings.enabled) return null
  const today = dayNumber(todayDate)
  const from = toDay(today - daysBack)
  const to = toDay(today + daysAhead)
  const entry = earliest(
    (day) =>
      day.date >= from &&
      day.date <= to &&
      !settings.suppressedDates.includes(day.date) &&
      !isTripBooked(day, expenses),
  )
  return entry && { type: 'open', entry }
}

/** When the work and the journey of a travel day were over: past midnight, that is the next day. */
function endOfDay(day: TimeEntry): { date: string; time: string } {
  const time = isTime(day.wrapTime) ? day.wrapTime : '18:00'
  const isNextDay = isTime(day.wrapTime) && time < (startOfJourney(day) ?? '')
  return { date: isNextDay ? toDay(dayNumber(day.date) + 1) : day.date, time }
}

const placeOf = ({ arrivalLocation }: TimeEntry) => (arrivalLocation ?? '').trim()

/** Where the travel days led on which a journey went on. Places keep the rates that were found for them. */
function stopsOfTravelDays(trip: SpesenTrip, entries: readonly TimeEntry[]): TripLeg[] {
  const rated: readonly TripLeg[] = [{ ...trip, to: trip.destinationLabel }, ...stopsOf(trip)]
  return entries
    .filter(
      (day) =>
        !day.deleted &&
        isTravelDay(day.dayType) &&
        trip.returnPromptDismissedDates.includes(day.date) &&
        placeOf(day),
    )
    .map((day): TripLeg => {
      const to = placeOf(day)
      const {
        country = trip.country,
        city = '',
        ratesOf = null,
      } = rated.find((place) => place.to === to) ?? {}
      const { date, time } = endOfDay(day)
      return { to, country, city, ratesOf, arrivedAt: momentOf(date, time) }
    })
    .sort((a, b) => (a.arrivedAt ?? '').localeCompare(b.arrivedAt ?? ''))
}

/**
 * An open trip with the start and the places that its travel days say now: it often begins, and goes on, before anybody has
 * typed them.
 */
export function followTravelDays(trip: SpesenTrip, entries: readonly TimeEntry[]): SpesenTrip {
  if (trip.status !== 'open') return trip
  const day = entries.find(({ id }) => id === trip.openedFromEntryId)
  const startTime = (day && startOfJourney(day)) ?? trip.startTime
  const destinationLabel = trip.destinationLabel || (day ? placeOf(day) : '')
  return { ...trip, startTime, ...withStops(trip, { destinationLabel }, stopsOfTravelDays(trip, entries)) }
}

/** When a trip was over whose travel day brought somebody home. */
export function endOfReturn(back: TimeEntry, outward?: TimeEntry): { date: string; time: string } {
  const end = endOfDay(back)
  const endOfOutward = outward && endOfDay(outward)
  // Of nights in a row, each is a trip of its own: between them people were at home.
  return end.date > back.date && endOfOutward?.date === back.date ? endOfOutward : end
}

/** Meals that others paid for, day by day: what somebody chose, else what follows from hotel and set. */
export function deriveTripMeals({
  dates,
  entries,
  trip,
  settings,
}: {
  dates: readonly string[]
  entries: readonly TimeEntry[]
  trip: Pick<SpesenTrip, 'mealOverrides' | 'hasWorkedNight'>
  settings: Pick<SpesenSettings, 'deriveMealsFromCatering'>
}): ({ date: string } & MealChoice)[] {
  const catered = new Set(
    settings.deriveMealsFromCatering
      ? entries
          .filter((entry) => !entry.deleted && Number(entry.cateringDeduction) > 0)
          .map(({ date }) => date)
      : [],
  )
  return dates.map((date, index) => ({
    date,
    ...(trip.mealOverrides[date] ?? {
      breakfast: index > 0 && !trip.hasWorkedNight,
      lunch: catered.has(date),
      dinner: false,
    }),
  }))
}

/** The answer to where people slept. A hotel's breakfast comes and goes with it, also on days whose meals were chosen. */
export function answerNights(
  { mealOverrides, startDate }: SpesenTrip,
  answer: SpesenTrip['lodgingMode'] | 'worked',
  hadWorkedNight = false,
): Partial<SpesenTrip> {
  const hasWorkedNight = answer === 'worked'
  const meals = Object.entries(mealOverrides).map(([date, choice]): [string, MealChoice] => [
    date,
    { ...choice, breakfast: !hasWorkedNight && date > startDate },
  ])
  return {
    lodgingMode: hasWorkedNight ? 'none' : answer,
    hasWorkedNight,
    ...(hasWorkedNight !== hadWorkedNight && { mealOverrides: Object.fromEntries(meals) }),
  }
}

/** The days of a timesheet that fed a night of work: what was eaten belongs to the day that has more of its hours. */
function daysOfWorkedNight(entries: readonly TimeEntry[], startAt: string, endAt: string): TimeEntry[] {
  const date = (longerDayOfNight({ startAt, endAt }) === 'last' ? endAt : startAt).slice(0, 10)
  return entries
    .filter((entry) => entry.date >= startAt.slice(0, 10) && beganBefore(entry, endAt))
    .map((entry) => ({ ...entry, date }))
}

export function buildSpesenInput({
  trip,
  entries,
  settings,
  localNow,
}: {
  trip: SpesenTrip
  entries: readonly TimeEntry[]
  settings: Pick<SpesenSettings, 'deriveMealsFromCatering'>
  localNow: { date: string; time: string }
}): SpesenInput {
  const { lodgingMode, lodgingActual, lodgingExpenseId, originLabel, destinationLabel } = trip
  const startAt = momentOf(trip.startDate, trip.startTime)
  const end =
    trip.status === 'ended'
      ? momentOf(trip.endDate ?? trip.startDate, trip.endTime || '18:00')
      : momentOf(localNow.date, localNow.time)
  // Moments written alike sort like the days they name.
  const [, endAt = end] = [startAt, end].sort()
  const hasWorkedNight = lodgingMode === 'none' && isOneNight(startAt, endAt) && (trip.hasWorkedNight ?? true)
  const first = dayNumber(startAt.slice(0, 10))
  const dates = Array.from({ length: dayNumber(endAt.slice(0, 10)) - first + 1 }, (_, day) =>
    toDay(first + day),
  )
  const legs = trip.legs?.length
    ? trip.legs.map(({ to, country = 'DE', city, ratesOf, arrivedAt }, index, all) => ({
        from: all[index - 1]?.to ?? originLabel,
        to,
        country,
        ...(city && { city }),
        ...(ratesOf !== undefined && { ratesOf }),
        arrivedAt: arrivedAt || startAt,
        leftAt: all[index + 1]?.arrivedAt || endAt,
      }))
    : [
        {
          from: originLabel,
          to: destinationLabel,
          country: trip.country || 'DE',
          ...(trip.city && { city: trip.city }),
          ...(trip.ratesOf !== undefined && { ratesOf: trip.ratesOf }),
          arrivedAt: startAt,
          leftAt: endAt,
        },
      ]
  return {
    startAt,
    endAt,
    legs,
    mealsProvided: deriveTripMeals({
      dates,
      entries: hasWorkedNight ? daysOfWorkedNight(entries, startAt, endAt) : entries,
      trip: { ...trip, hasWorkedNight },
      settings,
    }),
    hasWorkedNight,
    lodging:
      lodgingMode === 'actual'
        ? {
            mode: 'actual',
            actualAmountEur: Number(lodgingActual) || 0,
            ...(lodgingExpenseId && { linkedReceiptExpenseId: lodgingExpenseId }),
          }
        : { mode: lodgingMode === 'none' ? 'none' : 'pauschale' },
  }
}

export interface PerDiemFill {
  entryId: string
  date: string
  perDiem: number
}

/** The days that get their part of a trip. What somebody typed there stays. */
export function planPerDiemFill({
  breakdown,
  entries,
  projectId,
}: {
  breakdown: SpesenBreakdown
  entries: readonly TimeEntry[]
  projectId: string | null | undefined
}): PerDiemFill[] {
  if (!projectId) return []
  const amounts = new Map(
    breakdown.details
      .filter(({ dayAmount }) => dayAmount > 0)
      .map(({ date, dayAmount }) => [date, dayAmount]),
  )
  return entries
    .filter((entry) => !entry.deleted && entry.timesheetProjectId === projectId && !Number(entry.perDiem))
    .flatMap(({ id, date }) => {
      const perDiem = amounts.get(date)
      return perDiem ? [{ entryId: id, date, perDiem }] : []
    })
    .sort((a, b) => a.date.localeCompare(b.date))
}
