import type { HomeBase } from './spesenAutomationSettings'

export interface MealChoice {
  breakfast: boolean
  lunch: boolean
  dinner: boolean
}

/** The place whose per diems count. */
export interface RatedPlace {
  country?: string
  city?: string
  /** The place for which country and city were found. Empty once somebody has chosen them, null before anything has. */
  ratesOf?: string | null
}

export interface TripLeg extends RatedPlace {
  to: string
  /** A moment as clocks there showed it. */
  arrivedAt?: string
}

/** A journey that is going on, or waits to be booked. Days and times are those of the clocks there. */
export interface SpesenTrip {
  id: string
  status: 'open' | 'ended'
  startDate: string
  startTime: string
  endDate: string | null
  endTime: string | null
  closedBy: 'travelDay' | 'location' | 'manual' | null
  originLabel: string
  destinationLabel: string
  country: string
  city: string
  ratesOf?: string | null
  homeBaseSnapshot: HomeBase | null
  openedFromEntryId: string | null
  openedFromProjectId: string | null
  openedFromDate: string | null
  /** What somebody chose for a day, in place of what follows from the timesheet. */
  mealOverrides: Readonly<Record<string, MealChoice>>
  lodgingMode: 'none' | 'actual' | 'pauschale'
  /** Nobody slept: the trip was one night of work. Without an answer its length decides. Older versions read the mode alone. */
  hasWorkedNight?: boolean
  lodgingActual: number | null
  /** The expense of a hotel bill that is booked already. */
  lodgingExpenseId?: string | null
  /** Travel days on which the journey went on. */
  returnPromptDismissedDates: readonly string[]
  legs?: readonly TripLeg[]
  name: string
  createdAt: string
  updatedAt: string
}

/** What the calculation of a trip needs. Moments end in "Z", and are local all the same: they are never converted. */
export interface SpesenInput {
  startAt: string
  endAt: string
  legs: (RatedPlace & { from: string; to: string; country: string; arrivedAt: string; leftAt: string })[]
  mealsProvided: ({ date: string } & MealChoice)[]
  /** The night between two days was worked: their hours count together. */
  hasWorkedNight?: boolean
  lodging:
    | { mode: 'none' }
    | { mode: 'pauschale' }
    | { mode: 'actual'; actualAmountEur: number; linkedReceiptExpenseId?: string }
}

export interface SpesenDay extends MealChoice {
  date: string
  dayType: 'full' | 'arrival' | 'departure' | 'sub8h'
  country: string
  baseRate: number
  mealsReductionApplied: number
  dayAmount: number
}

export interface SpesenBreakdown {
  verpflegungspauschale: number
  uebernachtungspauschale: number
  mealsReduction: number
  total: number
  details: SpesenDay[]
}
