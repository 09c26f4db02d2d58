/*
 * Works out two figures for a quote: the number of planned shoot days, and what a timesheet's pay
 * comes to per day. Dates are read as midnight UTC, so a change of the clocks can't shorten or
 * lengthen a day.
 */
import { dayMs } from '@common/wallTime'
import type { Agreement } from '@/data/records/customAgreements'
import type { TimesheetProject } from '@/data/records/timesheetProjects'
import type { Project } from '@/types'

const timeOf = (text: unknown): number =>
  typeof text === 'string' ? Date.parse(`${text}T00:00:00Z`) : Number.NaN

/** How many days are shot, as the schedule plans them. */
export function countShootDays({ shootSchedule }: Pick<Project, 'shootSchedule'>): number {
  const lengths = (shootSchedule?.shootingPeriods ?? []).map(({ start, end }) => {
    // Both ends count: 1 to 3 March lie 2 days apart and give 3.
    const length = Math.floor((timeOf(end || start) - timeOf(start)) / dayMs) + 1
    // Unreadable dates give NaN and count 0, as does a period that ends before it starts.
    return Math.max(0, length || 0)
  })
  return lengths.reduce((sum, length) => sum + length, 0)
}

export interface DayRate {
  dayRate: number
  baseHours: number
  currency: string
}

/** What a day of this engagement costs, however it is paid. */
export function dayRateOfTimesheet(sheet: TimesheetProject, agreements: readonly Agreement[] = []): DayRate {
  const { rate = {}, agreementId, customAgreementConfig, conditions } = sheet
  const agreement = agreements.find(({ id }) => id === agreementId)
  const hours = [agreement, customAgreementConfig, conditions].map((rules) => rules?.standardDailyHours ?? 0)
  // The first positive figure wins, in the order above. Without one, 50 an hour gives 50 × 10 =
  // 500 a day.
  const baseHours = hours.find((value) => value > 0) ?? 10
  const { amount = 0, type, currency } = rate
  return {
    dayRate: type === 'hourly' ? amount * baseHours : type === 'weekly' ? amount / 5 : amount,
    baseHours,
    currency: currency || 'EUR',
  }
}
