import { withShapes } from '@/shared/utils/shape'
import { type InState, recordList } from '../recordKind'
import type { OvertimeTier } from './timesheetProjects'

/** Rules of work and pay that several engagements can follow: here those that the user wrote down. */
export interface Agreement {
  id: string
  name?: string
  country?: string
  standardDailyHours?: number
  standardWeeklyHours?: number
  maxDailyHours?: number
  maxOvertimePerYear?: number
  /** How many hours a weekly rate pays as a lump sum. */
  weekRateCovers?: number
  overtimeTiers?: { daily?: OvertimeTier[]; weekly?: OvertimeTier[] }
  secondDayAfterHours?: number | null
  /** A percentage, like all surcharges. */
  nightSurchargePercent?: number
  saturdaySurchargePercent?: number
  sundaySurchargePercent?: number
  sixthDaySurchargePercent?: number
  holidaySurchargePercent?: number
  holidayOvertimePercent?: number
  holidayNightOvertimePercent?: number
  breakRules?: { minBreakMinutes?: number; afterHours?: number }
  turnaroundMinHours?: number
  /** "22:00" to "06:00" */
  nightWindow?: { start: string; end: string }
  seasonalNightWindows?: SeasonalNightWindow[]
  /** Night hours that are overtime too, counted from the first of them; they replace the night surcharge. */
  nightOvertimeTiers?: OvertimeTier[]
  /** How many shooting days earn a day off (AZV). */
  shootDaysPerAzvDay?: number
  /** Work on a Sunday or public holiday earns a day of rest. */
  hasCompensatoryRest?: boolean
  updatedAt?: string
}

/** A window that holds for a part of the year, which may span the turn of the year. */
export interface SeasonalNightWindow {
  fromMonth: number
  fromDay: number
  toMonth: number
  toDay: number
  start: string
  end: string
}

declare module '@/types/appState' {
  interface AppState {
    customAgreements: InState<typeof customAgreements>
  }
}

export const customAgreements = recordList<Agreement>('customAgreements', {
  isSensitive: true,
  read: (stored) => withShapes(stored, { name: 'text', country: 'text' }),
})
