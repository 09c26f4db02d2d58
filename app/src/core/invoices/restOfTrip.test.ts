import { expect, it } from 'vitest'
import type { Expense } from '@/data/records/expenses'
import type { TimesheetProject } from '@/data/records/timesheetProjects'
import type { ComputedEntry } from '@/data/time-tracking'
import { billableExpense, restOfTrip } from './restOfTrip'

const details = [
  { date: '2026-03-02', dayAmount: 39 },
  { date: '2026-03-03', dayAmount: 58 },
]
/** Two days of meals, and a night for 20. */
const paris: Expense = {
  id: 'paris',
  kind: 'travel',
  linkedProjectId: 'p',
  amountOriginal: 117,
  amountEur: 117,
  travel: { computedBreakdown: { total: 117, details } },
}
const sheetsWith = (perDiems: Record<string, number>, linkedProjectId = 'p') =>
  new Map([
    [
      { id: 's', linkedProjectId } as TimesheetProject,
      Object.entries(perDiems).map(([date, perDiem]) => ({ id: date, date, perDiem }) as ComputedEntry),
    ],
  ])

it.each([
  ['the nights, where the days hold the meals', { '2026-03-02': 39, '2026-03-03': 58 }, 20],
  ['the rest of a day that holds less', { '2026-03-02': 10, '2026-03-03': 58 }, 49],
  ['no less where a day holds more, or lies outside', { '2026-03-02': 60, '2026-03-09': 28 }, 78],
  ['all of it, where no day holds any', { '2026-03-02': 0 }, 117],
])('bills of a trip %s', (_, perDiems, rest) => {
  expect(restOfTrip(paris, sheetsWith(perDiems))?.amountEur).toBe(rest)
})

it('bills no trip that only consists of meals, and no meals of another job', () => {
  const day = { ...paris, amountOriginal: 97, amountEur: 97 }
  const held = { '2026-03-02': 39, '2026-03-03': 58 }
  expect(restOfTrip(day, sheetsWith(held))).toBeNull()
  expect(restOfTrip(day, sheetsWith(held, 'q'))).toBe(day)
})

it('bills nothing that the owner of its project has paid back', () => {
  const taxi: Expense = { id: 'taxi', linkedProjectId: 'p', status: 'approved', amountEur: 18.5 }
  const left = (status: Expense['status']) => billableExpense({ ...taxi, status }, sheetsWith({}))?.amountEur
  expect([left('approved'), left('reimbursed')]).toEqual([18.5, undefined])
})
