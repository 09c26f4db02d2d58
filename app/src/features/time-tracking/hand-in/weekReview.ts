import { roundMoney } from '@common/money'
import { toDay } from '@common/wallTime'
import type { TimeEntry } from '@/data/records/timeEntries'
import type { HandedInWeek, TimesheetProject } from '@/data/records/timesheetProjects'
import {
  findHandedInWeek,
  hasLaterRate,
  isComputed,
  isSameDay,
  isWithProduction,
  payOfDays,
} from '@/data/time-tracking'

export interface WeekReview {
  status: 'open' | 'submitted' | 'approved' | 'rejected'
  /** Why production returned the week, or changed its figures. */
  reason?: string
  /** What the week pays as production has it, and what it paid before they changed it. */
  pay: number
  payBefore: number
  /** What the week pays by the figures on this device. */
  payHere: number
  /** Days that production has not as they stand here, such as one that came late from another device. */
  differing: readonly string[]
  week?: HandedInWeek
}

/** How far a week is, without a look at its days. */
export function statusOf(sheet: TimesheetProject, monday: number): WeekReview['status'] {
  const { status = 'withdrawn' } = findHandedInWeek(sheet, toDay(monday)) ?? {}
  return status === 'withdrawn' ? 'open' : status
}

/** How far a week is, by what the server last said, so that it is known without a network too. */
export function reviewOf(sheet: TimesheetProject, monday: number, entries: readonly TimeEntry[]): WeekReview {
  const week = findHandedInWeek(sheet, toDay(monday))
  if (!week || week.status === 'withdrawn')
    return { status: 'open', pay: 0, payBefore: 0, payHere: 0, differing: [] }
  const { status, reason, days, before } = week
  const dates = new Set([...days, ...entries].map(({ date }) => date))
  const isThere = (date: string) => {
    const entry = entries.find((other) => other.date === date)
    const day = days.find((other) => other.date === date)
    return !!entry && !!day && isSameDay(entry, day) && !hasLaterRate(day, week, sheet)
  }
  return {
    status,
    reason,
    week,
    pay: payOfDays(days),
    payBefore: payOfDays(days.map((day) => ({ ...day, earnings: before?.[day.date] ?? day.earnings }))),
    payHere: roundMoney(
      entries.reduce((sum, entry) => sum + (isComputed(entry) ? entry.totalEarnings : 0), 0),
    ),
    differing: isWithProduction(week) ? [...dates].filter((date) => !isThere(date)).sort() : [],
  }
}

/** What others look at stays as it is until somebody takes it back on purpose. */
export const isLocked = ({ status }: Pick<WeekReview, 'status'>): boolean =>
  status === 'submitted' || status === 'approved'
