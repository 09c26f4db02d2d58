import { withShapes } from '../normalizers/shape'
import { recordList } from '../recordKind'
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
  overtimeTiers?: { daily?: OvertimeTier[]; weekly?: OvertimeTier[] }
  secondDayAfterHours?: number | null
  /** In percent, like all surcharges. */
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
  updatedAt?: string
}

declare module '@/types/appState' {
  interface AppState {
    customAgreements: Agreement[]
  }
}

export const customAgreements = recordList<Agreement>('customAgreements', {
  isSensitive: true,
  read: (stored) => withShapes(stored, { name: 'text', country: 'text' }),
})
