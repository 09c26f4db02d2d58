import { expect, it } from 'vitest'
import type { RecurringExpenseSchedule } from '@/data/records/recurringExpenses'
import { type RecurringExpenseInput, validateRecurringExpenseInput } from './recurringInput'
import {
  buildRecurringExpenseDrafts,
  buildRecurringExpenseSchedule,
  dueExpenseCycles,
} from './recurringSchedule'

const rent: RecurringExpenseInput = {
  amountOriginal: 119,
  currencyOriginal: 'EUR',
  taxRate: 19,
  vendor: ' Studio ',
  description: 'Rent',
  categoryId: 'rent',
  cadence: 'monthly',
  startDate: '2026-01-31',
  fxRate: 0,
}

it.each<[Partial<RecurringExpenseInput>, object]>([
  [{ endDate: '2026-01-31', maxOccurrences: null }, {}],
  [{ endDate: '2026-01-30' }, { endDate: 'endBeforeStart' }],
  [{ maxOccurrences: 0 }, { maxOccurrences: 'maxInvalid' }],
  [{ cadence: 'custom', intervalMonths: 0 }, { intervalMonths: 'intervalInvalid' }],
  [
    { vendor: ' ', amountOriginal: -1 },
    { vendor: 'vendorRequired', amountOriginal: 'amountRequired' },
  ],
])('finds in %j what is wrong', (fields, errors) => {
  expect(validateRecurringExpenseInput({ ...rent, ...fields }).errors).toEqual(errors)
})

it('writes what has come due, today among it, with the same ids on each device', () => {
  const schedule = buildRecurringExpenseSchedule(null, rent)
  expect(schedule.templateSeed).toMatchObject({ fxRate: 1, vendor: 'Studio' })
  const { due, next } = dueExpenseCycles(schedule, '2026-03-31')
  expect([...due, next]).toEqual(['2026-01-31', '2026-02-28', '2026-03-31', '2026-04-30'])
  const drafts = buildRecurringExpenseDrafts(schedule, due, 'me')
  expect(drafts[1]).toMatchObject({
    status: 'draft',
    occurredAt: '2026-02-28',
    taxAmountOriginal: 19,
    amountEur: 119,
    recurringScheduleId: schedule.id,
  })
  expect(buildRecurringExpenseDrafts(schedule, due, 'me').map(({ id }) => id)).toEqual(
    drafts.map(({ id }) => id),
  )
  expect(buildRecurringExpenseDrafts(schedule, due, null)).toEqual([])
})

it.each<[Partial<RecurringExpenseSchedule>, Partial<RecurringExpenseInput>, string]>([
  [{ occurrenceCount: 3, nextRunDate: undefined }, { startDate: '2026-01-15' }, '2026-04-15'],
  [{ occurrenceCount: 3, nextRunDate: '2026-04-30' }, {}, '2026-04-30'],
  [{ occurrenceCount: 12, nextRunDate: '2027-01-31' }, { cadence: 'yearly' }, '2027-01-31'],
  [{ occurrenceCount: 3, nextRunDate: '2026-04-30' }, { startDate: '2026-06-01' }, '2026-06-01'],
])('goes on after the last day when %j becomes %j', (before, edits, next) => {
  const existing = {
    ...buildRecurringExpenseSchedule(null, { ...rent, ...edits, cadence: 'monthly' }),
    ...before,
  }
  const start = before.nextRunDate ? { startDate: '2026-01-31' } : {}
  expect(buildRecurringExpenseSchedule({ ...existing, ...start }, { ...rent, ...edits }).nextRunDate).toBe(
    next,
  )
})
