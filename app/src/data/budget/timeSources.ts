/*
 * Turns timesheets and expenses into amounts for the budget. Each function that reads timesheets
 * first lets entriesOfProject pick the project's entries. Where money is summed, isInOwnCurrency
 * is passed along, so amounts in different currencies aren't added up; the distance is summed
 * without that filter. timesheetDays yields computed days in the form that labourOf splits into
 * work, overtime and surcharges.
 */
import { roundMoney } from '@common/money'
import { costInEuros, mealsOnDays } from '@/data/billing'
import type { Agreement } from '@/data/records/customAgreements'
import type { Expense } from '@/data/records/expenses'
import type { TimeEntry } from '@/data/records/timeEntries'
import type { TimesheetProject } from '@/data/records/timesheetProjects'
import {
  computeProjectEntries,
  type DayFigures,
  entriesOfProject,
  isComputed,
  isInOwnCurrency,
  type PayKind,
} from '@/data/time-tracking'
import { amountOf, sumOf } from './amounts'
import type { SurchargeName } from './budgetSections'

/**
 * Travel holds the per diems as well as the trips, so perDiemTotal is a part of `travel` and must
 * not be added to it again.
 */
export function rollupTravelExpenses({
  projectId,
  expenses = [],
  timesheetProjects = [],
  timeEntries = [],
  costOf = costInEuros,
}: {
  projectId?: string
  expenses?: readonly Expense[]
  timesheetProjects?: readonly TimesheetProject[]
  timeEntries?: readonly TimeEntry[]
  /** What an expense cost the project, where that is less than its total. */
  costOf?: (expense: Expense) => number
} = {}): { travel: number; expenses: number; perDiemTotal: number } {
  // Without this, an undefined id would equal the missing linkedProjectId of unlinked expenses and
  // count them all.
  if (!projectId) return { travel: 0, expenses: 0, perDiemTotal: 0 }
  const entries = entriesOfProject(projectId, timesheetProjects, timeEntries, isInOwnCurrency)
  // A negative per diem counts as zero, so it can't lower the others.
  const perDiems = sumOf(entries.map(({ perDiem }) => Math.max(0, amountOf(perDiem))))
  let travel = perDiems
  let others = 0
  for (const expense of expenses) {
    if (expense.deleted || expense.linkedProjectId !== projectId) continue
    const amount = costOf(expense)
    if (amount <= 0) continue
    // Meals on days with entries may already be paid as per diems, so they come off a trip, though
    // never below zero.
    if (expense.kind !== 'travel') others += amount
    else travel += Math.max(0, amount - mealsOnDays(expense, entries))
  }
  // Rounded only here, so that the cents of single rows don't drift.
  return {
    travel: roundMoney(travel),
    expenses: roundMoney(others),
    perDiemTotal: roundMoney(perDiems),
  }
}

/**
 * A kind that isn't listed here counts as ordinary work in labourOf, a newly added one included.
 */
const overtimeKinds: readonly PayKind[] = ['overtime', 'beyondCap', 'dailyTier', 'weeklyTier']

/** The days of the linked timesheets that the budget can count. */
export const timesheetDays = (
  projectId: string,
  timesheetProjects: readonly TimesheetProject[],
  timeEntries: readonly TimeEntry[],
  customAgreements: readonly Agreement[],
): readonly DayFigures[] =>
  computeProjectEntries(
    timesheetProjects,
    entriesOfProject(projectId, timesheetProjects, timeEntries, isInOwnCurrency),
    customAgreements,
  ).filter(isComputed)

/** What the work of some days has cost, with its overtime apart. Surcharges are part of the work. */
export function labourOf(days: readonly DayFigures[]): {
  work: number
  overtime: number
  surcharges: Readonly<Record<SurchargeName, number>>
} {
  const lines = days.flatMap(({ payLines }) => payLines)
  // Read from each day's own surcharges, not from the pay lines.
  const surcharge = (name: SurchargeName) => roundMoney(sumOf(days.map(({ surcharges }) => surcharges[name])))
  // Called with a test and its opposite below, so each pay line lands in exactly one of the two
  // sums.
  const sum = (isWanted: (kind: PayKind) => boolean) =>
    roundMoney(sumOf(lines.filter(({ kind }) => isWanted(kind)).map(({ amount }) => amount)))
  return {
    work: sum((kind) => !overtimeKinds.includes(kind)),
    overtime: sum((kind) => overtimeKinds.includes(kind)),
    surcharges: {
      night: surcharge('night'),
      saturday: surcharge('saturday'),
      sunday: surcharge('sunday'),
      sixthDay: surcharge('sixthDay'),
      holiday: surcharge('holiday'),
    },
  }
}

/** The distance that was driven for the project. */
export const loggedKm = (
  projectId: string,
  timesheetProjects: readonly TimesheetProject[],
  timeEntries: readonly TimeEntry[],
): number =>
  sumOf(entriesOfProject(projectId, timesheetProjects, timeEntries).map(({ mileageKm }) => mileageKm))
