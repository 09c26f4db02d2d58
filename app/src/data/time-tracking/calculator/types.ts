import type { TimeEntry } from '@/data/records/timeEntries'

/** Hours of overtime that fall into one band; the surcharge alone, as their plain price is paid besides. */
export interface OvertimeRow {
  /** Place of the band, from 1. */
  tier: number
  hours: number
  surchargePercent: number
  amount: number
}

export type PayKind =
  | 'dayRate'
  | 'hours'
  | 'travel'
  | 'off'
  | 'azv'
  | 'overtime'
  | 'beyondCap'
  | 'dailyTier'
  | 'weeklyTier'
  | 'night'
  | 'nightOvertime'
  | 'saturday'
  | 'sunday'
  | 'sixthDay'
  | 'holiday'
  | 'mealPenalty'
  | 'shortRest'
  | 'production'
  | 'difference'

/** An amount of a day's pay, with what it is made of. */
export interface PayLine {
  kind: PayKind
  amount: number
  hours?: number
  /** The price of an hour, or of a whole day. */
  price?: number
  percent?: number
  /** The hours after which the band of overtime, or the step of a travel day, begins and ends. */
  from?: number
  upTo?: number | null
  /** A part of one sum: that of a contract, whose rest the last day takes, or that of a week. */
  share?: 'contract' | 'week'
  /** A customer owes it, though the person isn't paid for it: no timesheet has such a line. */
  isUnpaid?: true
}

export interface Surcharges {
  dailyOT: OvertimeRow[]
  weeklyOT: OvertimeRow[]
  night: number
  saturday: number
  sunday: number
  sixthDay: number
  holiday: number
}

/** A day with what the rules of its timesheet make of it. */
export interface ComputedEntry extends TimeEntry {
  grossHours: number
  netHours: number
  overtimeHours: number
  surcharges: Surcharges
  nightHours: number
  sundayHours: number
  holidayHours: number
  /** What the work pays, without per diem, kilometres and gear. */
  totalEarnings: number
  payLines: readonly PayLine[]
  /** Minutes without work between the first and the last. */
  breakMinutes: number
  hasTurnaroundViolation: boolean
  /** Hours since the last wrap, where the day before has one. */
  restHours: number | null
  hasMealPenalty: boolean
  hasMaxHoursViolation: boolean
  /** Minutes of the day that the clocks didn't count: 60 where they went back. */
  clockMinutes?: number
}

/** What a day brings besides the pay for its work, and what is taken off for meals. */
export interface ExtraLine {
  kind: 'perDiem' | 'mileage' | 'gear' | 'catering'
  amount: number
  quantity?: number
  price?: number
  /** The name of gear. */
  name?: string
}

/** The figures of a computed day that a later rate or another agreement would change. */
export type DayFigures = Pick<
  ComputedEntry,
  | 'grossHours'
  | 'netHours'
  | 'breakMinutes'
  | 'overtimeHours'
  | 'surcharges'
  | 'nightHours'
  | 'sundayHours'
  | 'holidayHours'
  | 'totalEarnings'
  | 'payLines'
>

/** A day as production gets it: times and sums, no notes. */
export interface WeekDay {
  date: string
  dayType: string
  callTime: string
  wrapTime: string
  breakMinutes: number
  netHours: number
  overtimeHours: number
  /** All that the day pays, with per diem, kilometres and gear. */
  earnings: number
  /** What the day was priced from (`basisOf`), and how: by this it keeps its price. */
  basis?: string
  figures?: DayFigures
  extras?: readonly ExtraLine[]
}

/** Whether a day has been computed; what nobody could price passes as it was stored. */
export const isComputed = (entry: TimeEntry): entry is ComputedEntry => 'payLines' in entry
