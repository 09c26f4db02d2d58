import type { Agreement } from '@/data/records/customAgreements'
import type { TimesheetProject } from '@/data/records/timesheetProjects'
import type { ComputedEntry } from '@/data/time-tracking'

export interface TimesheetOptions {
  includeCosts: boolean
  /** A line for each side, with the saved signature of the person. */
  includeSignature: boolean
  showTurnaround: boolean
  showOvertime: boolean
  showNight: boolean
  /** Shows night hours up to the next quarter; amounts stay. */
  nightInQuarters: boolean
  includeGear: boolean
  includeExpenses: boolean
}

export const usualOptions: TimesheetOptions = {
  includeCosts: false,
  includeSignature: false,
  showTurnaround: true,
  showOvertime: true,
  showNight: true,
  nightInQuarters: false,
  includeGear: false,
  includeExpenses: false,
}

export interface TimesheetData {
  sheet: TimesheetProject
  agreement: Pick<Agreement, 'name' | 'standardDailyHours' | 'overtimeTiers'> | null
  entries: ComputedEntry[]
  employeeName: string
  options: TimesheetOptions
  /** The signature as a data address. */
  signature?: string | null
  expenses: { date: string; name: string; amount: number; currency: string }[]
}
