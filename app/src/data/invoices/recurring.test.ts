/*
 * Follows an invoice to its repeats: a schedule copies it as a template, days are reckoned from
 * the schedule, and drafts are built for given days. The cases share one January invoice and one
 * monthly schedule, and vary them through new objects rather than by changing them. "Today" is
 * handed in as a plain day, so the expected days don't depend on the clock.
 */
import { expect, it } from 'vitest'
import {
  buildInvoiceRecord,
  buildRecurringInvoiceDrafts,
  computeDueCycles,
  createScheduleFromInvoice,
  firstRepeat,
  nextCycleFrom,
  startOfCycle,
} from '.'

/**
 * Each draft comes to 96.3: 2 × 50 less 10 % is 90, plus 7 % tax. The 14 days until it is due
 * carry over.
 */
const source = {
  ...buildInvoiceRecord({
    customerSnapshot: { name: 'Fjordlys Film' },
    invoicePayload: {
      invoice_date: '2026-01-31',
      due_date: '2026-02-14',
      start_date: '2026-01-01',
      end_date: '2026-01-31',
      items: [{ id: 'l', quantity: 2, unitPrice: 50, taxRate: 7 }],
    },
  }),
  globalDiscount: { type: 'percent', value: 10 } as const,
}
const monthly = createScheduleFromInvoice(source, { startDate: '2026-10-31' })

it('keeps the day of its first invoice, and begins where it stopped', () => {
  const { due, next } = computeDueCycles(monthly, '2027-03-31')
  expect([...due, next]).toEqual([
    '2026-10-31',
    '2026-11-30',
    '2026-12-31',
    '2027-01-31',
    '2027-02-28',
    '2027-03-31',
    '2027-04-30',
  ])
  // The 31st comes from startDate, not from nextRunDate: six months after October give 30 April,
  // seven give 31 May again.
  const later = { ...monthly, nextRunDate: next, occurrenceCount: 6 }
  expect(computeDueCycles(later, '2027-03-31').due).toEqual([])
  expect(computeDueCycles(later, '2027-05-31').due).toEqual(['2027-04-30', '2027-05-31'])
  expect(nextCycleFrom(later, '2027-07-01')).toBe('2027-07-31')
})

it('keeps the end of the month when the next invoice comes in February, unless another day is chosen', () => {
  const next = (nextRunDate: string) => {
    // A month after 31 January is 28 February, so January stays the start. The 15th doesn't match
    // and becomes the start itself.
    const startDate = startOfCycle('2026-01-31', nextRunDate)
    return computeDueCycles(createScheduleFromInvoice(source, { startDate, nextRunDate }), '2026-04-30').due
  }
  expect(next('2026-02-28')).toEqual(['2026-02-28', '2026-03-31', '2026-04-30'])
  expect(next('2026-02-15')).toEqual(['2026-02-15', '2026-03-15', '2026-04-15'])
})

it.each([
  ['monthly', '2026-02-28'],
  ['quarterly', '2026-04-30'],
  ['yearly', '2027-01-31'],
] as const)('proposes the next day of a %s invoice, and keeps its end of the month', (cadence, next) => {
  const day = '2026-01-31'
  expect(firstRepeat(day, { cadence, intervalMonths: null }, '2026-02-05')).toBe(next)
  expect(startOfCycle(day, next)).toBe(day)
})

// The text '3' sets no limit and an interval of '0' becomes one month, so both stop at the 60 days
// of a single run. Quarterly, October 2026 to October 2036 makes 40 steps and the first day: 41.
it.each([
  [{ endDate: '2026-12-30' }, 2],
  [{ maxOccurrences: 3 }, 3],
  [{ maxOccurrences: '3' }, 60],
  [{ cadence: 'quarterly' }, 41],
  [{ cadence: 'custom', intervalMonths: '0' }, 60],
] as const)('writes with %j no more than that', (options, count) => {
  const schedule = createScheduleFromInvoice(source, { startDate: '2026-10-31', ...options })
  expect(computeDueCycles(schedule, '2036-11-01').due).toHaveLength(count)
  expect(computeDueCycles({ ...schedule, isActive: false }, '2036-11-01').due).toEqual([])
})

it('makes drafts of their own day, which two devices make alike', () => {
  const dates = ['2026-02-28', '2026-03-31']
  // Months count from the template's invoice date in January, not from the schedule's start in
  // October: February moves the service period on by one.
  const [february, march] = buildRecurringInvoiceDrafts(monthly, dates, 'u')
  expect(february).toMatchObject({
    status: 'draft',
    invoiceNumber: null,
    recurringScheduleId: monthly.id,
    ownerUid: 'u',
    invoiceDate: '2026-02-28',
    dueDate: '2026-03-14',
    recurringCycleDate: '2026-02-28',
    leistungsdatumStart: '2026-02-01',
    leistungsdatumEnd: '2026-02-28',
    total: 96.3,
  })
  expect([march?.leistungsdatumStart, march?.leistungsdatumEnd]).toEqual(['2026-03-01', '2026-03-31'])
  const ids = () =>
    buildRecurringInvoiceDrafts(monthly, dates).flatMap(({ id, lineItems }) => [id, lineItems?.[0]?.id])
  expect(ids()).toEqual(ids())
  // Two drafts with one line each give four ids; the template's own "l" is the fifth, so no draft
  // reuses it.
  expect(new Set([...ids(), 'l']).size).toBe(5)
  expect(() => createScheduleFromInvoice({ ...source, importedFrom: 'sevdesk' })).toThrow(
    'Imported documents',
  )
})

// 31 January to 27 February is a whole month, as the next begins on the 28th. 5 to 9 January is
// none, so both its ends just move by months.
it.each([
  // Each period begins on the day after the one before.
  [
    '2026-01-31',
    '2026-02-27',
    ['2026-02-28 – 2026-03-30', '2026-03-31 – 2026-04-29', '2026-04-30 – 2026-05-30'],
  ],
  [
    '2026-01-15',
    '2026-02-14',
    ['2026-02-15 – 2026-03-14', '2026-03-15 – 2026-04-14', '2026-04-15 – 2026-05-14'],
  ],
  [
    '2026-01-01',
    '2026-01-31',
    ['2026-02-01 – 2026-02-28', '2026-03-01 – 2026-03-31', '2026-04-01 – 2026-04-30'],
  ],
  [
    '2026-01-05',
    '2026-01-09',
    ['2026-02-05 – 2026-02-09', '2026-03-05 – 2026-03-09', '2026-04-05 – 2026-04-09'],
  ],
])('goes on with what was done from %s to %s', (leistungsdatumStart, leistungsdatumEnd, expected) => {
  const rental = { ...source, invoiceDate: '2026-01-31', leistungsdatumStart, leistungsdatumEnd }
  const schedule = createScheduleFromInvoice(rental, { startDate: '2026-01-31' })
  const drafts = buildRecurringInvoiceDrafts(schedule, ['2026-02-28', '2026-03-31', '2026-04-30'])
  expect(drafts.map((draft) => `${draft.leistungsdatumStart} – ${draft.leistungsdatumEnd}`)).toEqual(expected)
})
