import { withFields, withShapes } from '@/shared/utils/shape'
import { type InState, recordList } from '../recordKind'
import type { WeekDay } from '../time-tracking/calculator/types'

/** A band of overtime; only the last one may be open at its end. */
export interface OvertimeTier {
  afterHours: number
  upToHours: number | null
  /** Percentage of the hourly price. */
  surchargePercent: number
}

/** What a travel day of up to `maxHours` pays; null stands for any length. */
export interface TravelDayRule {
  maxHours: number | null
  /** Percentage of the day rate. */
  dayRatePercent: number
}

/** The rules of an engagement that follows no agreement. */
export interface CustomAgreementConfig {
  standardDailyHours?: number
  standardWeeklyHours?: number
  maxDailyHours?: number
  overtimeTiersDaily?: OvertimeTier[]
  /** Hours after this many count towards a second day; null means that there is no such limit. */
  secondDayAfterHours?: number | null
  nightSurchargePercent?: number
  saturdaySurchargePercent?: number
  sundaySurchargePercent?: number
  sixthDaySurchargePercent?: number
  holidaySurchargePercent?: number
}

/** Switches and figures of one engagement. A missing switch of a surcharge is on. */
export interface TimesheetConditions {
  autoSurcharges?: boolean
  overtimeSurcharge?: boolean
  nightSurcharge?: boolean
  saturdaySurcharge?: boolean
  sundaySurcharge?: boolean
  holidaySurcharge?: boolean
  flatRate?: boolean
  hourlyRateOverride?: number | '' | null
  breakDeduction?: { enabled?: boolean; minutes?: number; afterHours?: number; segmentRule?: 'all' | 'first' }
  roundOvertimeUp?: boolean
  /** "DE-BY" */
  holidayState?: string | null
  nightWindow?: { start: string; end: string }
  travelDayRules?: TravelDayRule[]
  standardDailyHours?: number
  /** Calendars mark days that are longer than this. */
  longDayHours?: number | null
  offDayRatePercent?: number
  /** Price of a kilometre. */
  mileageRate?: number
  vacationEntitlement?: number
  /** What a rest that was too short costs. */
  turnaroundPenaltyCost?: number | null
  /** Whether a missing break costs the price of an hour; on unless it is false. */
  mealPenalties?: boolean
  /** A weekly or hourly engagement is paid a whole standard day, however short the day was. */
  guaranteedDay?: boolean
}

/** A weekly rate that pays all hours up to a limit, and another one for longer weeks. */
export interface WeekCover {
  /** How many hours of a week the rate covers; without it, those above a standard day are overtime. */
  coversHours?: number | null
  /** What a week with more hours pays, and how many of them that covers. */
  longWeekAmount?: number | null
  longWeekHours?: number | null
}

/** What was agreed until somebody got another rate. */
export interface EarlierRate extends WeekCover {
  id: string
  /** "YYYY-MM-DD" */
  until: string
  amount?: number
  type?: 'daily' | 'weekly' | 'hourly'
  /** The price of an hour of overtime, as `conditions` have it for later days. */
  hourlyRateOverride?: number | '' | null
}

/** One sum for all days of a contract. `rate` has the share of a day, by which older versions of the application pay. */
export interface LumpSum {
  sum: number
  /** How many days share it. */
  days: number
  /** "YYYY-MM-DD" of the day that takes what is left. */
  lastDay: string
}

/** One engagement of the person who keeps this timesheet, with its pay and rules. */
export interface TimesheetProject {
  id: string
  name?: string
  shortName?: string
  userId?: string
  linkedProjectId?: string | null
  /** The signed contract whose work this timesheet pays. */
  contractId?: string
  country?: string
  /** "__none__", as when it is missing, means the rules of `customAgreementConfig`. */
  agreementId?: string
  customAgreementConfig?: CustomAgreementConfig
  /** What days pay from now on. Older versions of the application price all days by it. */
  rate?: { amount?: number; type?: 'daily' | 'weekly' | 'hourly'; currency?: string } & WeekCover
  /** What days paid before, each up to its last day. */
  earlierRates?: readonly EarlierRate[]
  lumpSum?: LumpSum
  conditions?: TimesheetConditions
  crewMemberName?: string
  productionCompany?: string
  /** The contact who gets the invoices. */
  customerContactId?: string | null
  department?: string
  role?: string
  /** "YYYY-MM-DD" */
  startDate?: string | null
  endDate?: string | null
  /** The producers' association of the production: a key of `associations` in `data/time-tracking`. */
  allianceMembership?: string | null
  /** The level of the work, such as "7 Super", where the agreement pays by levels. */
  payLevel?: string
  /** Weeks that were handed in, which each device gets from the server. */
  handedInWeeks?: readonly HandedInWeek[]
  deleted?: boolean
  created_at?: string
  updated_at?: string
}

/** A week as production has it: a copy of what the server decides. It never changes; a later one replaces it. */
export interface HandedInWeek {
  /** Id of the server's row, with the version. */
  id: string
  submissionId: string
  version: number
  /** Monday of the week, "YYYY-MM-DD". */
  weekStart: string
  /** "withdrawn": taken back, and not handed in again so far. */
  status: 'submitted' | 'approved' | 'rejected' | 'withdrawn'
  /** Why production returned it, or changed its figures. */
  reason?: string
  days: readonly WeekDay[]
  /** What days paid before production changed them, by date. */
  before?: Readonly<Record<string, number>>
}

declare module '@/types/appState' {
  interface AppState {
    timesheetProjects: InState<typeof timesheetProjects>
  }
}

const fields = { name: 'text', shortName: 'text', crewMemberName: 'text', role: 'text' } as const

/** Brings the conditions of older timesheets to their present shape. */
export function normalizeAgreementConditions<T extends TimesheetProject>(project: T): T {
  const { conditions } = project
  if (typeof conditions !== 'object' || conditions === null) return project
  const { breakDeduction, roundOvertimeUp = false } = conditions
  const segmentRule = breakDeduction?.segmentRule === 'first' ? 'first' : 'all'
  const next = withFields(conditions, {
    roundOvertimeUp,
    ...(breakDeduction && { breakDeduction: withFields(breakDeduction, { segmentRule }) }),
  })
  return next === conditions ? project : { ...project, conditions: next }
}

export const timesheetProjects = recordList<TimesheetProject>('timesheetProjects', {
  editedAt: 'updated_at',
  goesWith: null, // hours that were worked are paid, and have to be kept
  unsynced: ['handedInWeeks'],
  refersTo: {
    linkedProjectId: 'projects',
    agreementId: 'customAgreements',
    contractId: 'contracts',
    customerContactId: 'contacts',
    userId: null,
    submissionId: null,
  },
  read: (stored) => normalizeAgreementConditions(withShapes(stored, fields)),
})
