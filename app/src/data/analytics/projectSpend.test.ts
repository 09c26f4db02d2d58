/*
 * Checks the money figures of the analytics with small invoices, expenses, timesheets and budgets
 * whose sums can be done by hand. Many rows hang on project "p" through `linked`; rows beside them
 * are deleted, unlinked or of another project and must stay out of its results. All input is
 * passed as plain arguments and nothing is mocked, so the cases don't depend on each other.
 */
import { expect, it } from 'vitest'
import type { Invoice } from '@/data/records/invoices'
import type { Project } from '@/types'
import {
  aggregateLabourByMonth,
  buildDashboardSummary,
  computeProjectActualSpend,
  levelOf,
  plannedUntil,
  spendUntilMonths,
  summarizeInvoicePaymentsByProject,
  unlinkedInvoices,
} from '.'

const linked = { linkedProjectId: 'p' }
/**
 * For "p" only the first two count: 119 less 19 tax is 100 net, and 50.05 without tax stays as it
 * is, so 150.05. The third is deleted and the fourth has no project.
 */
const expenses = [
  { id: '1', ...linked, amountEur: 119, taxAmountEur: 19, occurredAt: '2026-02-28' },
  { id: '2', ...linked, amountEur: 50.05, occurredAt: '2026-03-01' },
  { id: '3', ...linked, amountEur: 9, deleted: true, occurredAt: '2026-03-01' },
  { id: '4', amountEur: 9, occurredAt: '2026-03-01' },
]

it('counts labour of timesheets that belong to a project', () => {
  const rate = { amount: 50, type: 'hourly' as const }
  const sheets = [
    { id: 's', ...linked, rate },
    { id: 'other', linkedProjectId: 'q', rate },
    { id: 'free', rate },
    { id: 'francs', linkedProjectId: 'swiss', rate: { ...rate, currency: 'CHF' } },
  ]
  // A day from 08:00 to 18:45 less 45 minutes of pause is 10 hours, or 500 at 50 an hour. The
  // index puts each sheet into a month of its own, January to April.
  const entries = ['s', 'other', 'free', 'francs'].map((timesheetProjectId, index) => ({
    id: timesheetProjectId,
    timesheetProjectId,
    date: `2026-0${index + 1}-05`,
    callTime: '08:00',
    wrapTime: '18:45',
    pauseMinutes: 45,
  }))
  // Three linked sheets make 30 hours, but francs add no pay, so earnings are 1000 and not 1500.
  // The sheet without a project adds neither.
  expect(aggregateLabourByMonth(sheets, entries, [])).toMatchObject({ totalHours: 30, totalEarnings: 1000 })
  expect(aggregateLabourByMonth(sheets, entries, ['p']).byMonth).toEqual([
    { month: '2026-01', hours: 10, earnings: 500 },
  ])
  // A trip costs its meals; a per diem above them is the day's.
  const diems = entries.map((entry) => ({ ...entry, perDiem: 30 }))
  // Two paid days of 500 with a per diem of 30 each make 1060. The trip of "p" has 28 for meals on
  // 5 January, which come off that day's entry: 1032.
  const computedBreakdown = { details: [{ date: '2026-01-05', dayAmount: 28 }] }
  const trip = { id: 't', ...linked, kind: 'travel' as const, travel: { computedBreakdown } }
  expect(aggregateLabourByMonth(sheets, diems, [], [], [trip]).totalEarnings).toBe(1032)
})

it('knows what a project has cost, net, and in which month', () => {
  // Revenue stays at 1000: the draft doesn't count, and the cancelled 500 and the storno of -500
  // leave nothing.
  const invoices: Invoice[] = [
    { id: 'a', ...linked, status: 'sent', subtotal: 1000 },
    { id: 'b', ...linked, status: 'draft', subtotal: 9 },
    { id: 'c', ...linked, status: 'cancelled', subtotal: 500 },
    { id: 'd', ...linked, status: 'finalized', subtotal: -500, isStorno: true },
  ]
  const sources = { invoices, expenses, timeCostsByProject: { p: 200 } }
  expect(computeProjectActualSpend({ id: 'p' }, sources)).toEqual({
    actualSpend: 350.05,
    directCostNet: 150.05,
    laborCost: 200,
    revenueNet: 1000,
    margin: 649.95,
  })
  // Here the tax stays a cost, so the gross 119 counts beside 50.05.
  expect(computeProjectActualSpend({ id: 'p' }, { expenses, isKleinunternehmer: true }).actualSpend).toBe(
    169.05,
  )
  expect(computeProjectActualSpend({}, sources).actualSpend).toBe(0)
  const weeks = ['p', 'p', 'q'].map((projectId) => ({ projectId, month: '2026-02', earnings: 60 }))
  const months = ['2026-01', '2026-02', '2026-03']
  // Costs run on from month to month: 100 in February, then 50.05 more. Labour is two times 60
  // from `weeks`, so neither the 200 in `sources` nor the 60 of "q" may show up.
  expect(spendUntilMonths([{ id: 'p' }], sources, weeks, months)).toEqual([
    { month: '2026-01', cost: 0, labor: 0 },
    { month: '2026-02', cost: 100, labor: 120 },
    { month: '2026-03', cost: 150.05, labor: 120 },
  ])
})

it('plans each budget evenly over its days', () => {
  const plans = [
    { budget: 1000, first: 10, last: 19 },
    { budget: 300, first: 15, last: 17 },
  ]
  // By day 15 the first plan has used 6 of its 10 days, 600, and the second 1 of 3, 100. Days 9
  // and 40 lie outside both plans and show the limits at nothing and at the whole budgets.
  expect([9, 10, 15, 40].map((day) => plannedUntil(plans, day))).toEqual([0, 100, 700, 1300])
})

it.each([
  ['red once it has cost more', 100, 105, [], { level: 'red', reason: 'over', by: 5 }],
  [
    'amber for what is late before what is nearly spent',
    100,
    90,
    ['task', 'gear'],
    { level: 'amber', kind: 'gear' },
  ],
  ['amber from its share on', 100, 80, [], { level: 'amber', reason: 'spent', percent: 80 }],
  ['calm below it, and without a budget', 0, 500, [], { level: 'calm' }],
] as const)('calls a production %s', (_, budget, spent, kinds, state) => {
  // In the amber row the gear is named although the task comes first, so the order of the input
  // must not decide.
  const late = kinds.map((kind) => ({ kind, id: kind, name: kind, days: 2 }))
  expect(levelOf({ budget, spent, late })).toMatchObject(state)
})

it('tells what is paid of a project, and never adds up currencies in silence', () => {
  const invoice = (fields: Partial<Invoice>): Invoice => ({ id: 'i', status: 'sent', total: 100, ...fields })
  // The dollar invoice has no `paidAt`, so its total counts as paid. Paying 1200 of 1000 leaves 0
  // open, not -200, and the storno isn't counted.
  const sums = summarizeInvoicePaymentsByProject([
    invoice(linked),
    invoice({ ...linked, currency: 'USD', status: 'paid' }),
    invoice({ ...linked, status: 'partially_paid', total: 1000, paidAmount: 1200 }),
    invoice({ ...linked, isStorno: true }),
    invoice({ status: 'draft' }),
    invoice({}),
  ])
  expect(sums.get('p')).toEqual({
    outstanding: 100,
    paid: 100,
    partiallyPaid: { paidPortion: 1200, unpaidPortion: 0 },
    invoiceCount: 3,
    currency: 'MIXED',
  })
  expect(sums.get(unlinkedInvoices)).toMatchObject({ outstanding: 100, currency: 'EUR' })
})

it.each<[string, Partial<Invoice>, Partial<Invoice>, number]>([
  ['that nobody has settled', { status: 'paid', paidAt: '2026-03-01' }, {}, 80],
  [
    'that was set off',
    { status: 'partially_paid', paidAmount: 30 },
    { status: 'paid', paidAt: '2026-03-01', creditSettlement: { kind: 'offset', settledAt: '2026-03-01' } },
    30,
  ],
  [
    'that was paid back',
    { status: 'paid', paidAt: '2026-01-20' },
    { status: 'paid', paidAt: '2026-03-01', creditSettlement: { kind: 'refund', settledAt: '2026-03-01' } },
    80,
  ],
])('knows what has come in beside a credit note %s', (_, invoice, note, came) => {
  // Both records go in together, because what came in depends on the note too. A note of 20 leaves
  // 80 of 100; one that was set off moves no money, so the 30 paid stay 30.
  const sums = summarizeInvoicePaymentsByProject([
    { id: 'i', total: 100, ...linked, ...invoice },
    {
      id: 'n',
      status: 'finalized',
      total: -20,
      isCreditNote: true,
      creditsInvoiceId: 'i',
      invoiceDate: '2026-02-01',
      ...linked,
      ...note,
    },
  ]).get('p')
  expect((sums?.paid ?? 0) + (sums?.partiallyPaid.paidPortion ?? 0)).toBe(came)
})

it('sums up one project, over budget or not, without the parts of its places', () => {
  const project: Project = {
    id: 'p',
    name: '',
    categories: [],
    temporaryGear: [],
    budget: { crew: 10_000 },
    productionHub: { shootLocations: [{ id: 'a' }, { id: 'b', parentId: 'a' }] },
  }
  // The crew budget of 10,000 less 12,500 gives -2500, which isn't cut off at zero. Place "b" has
  // a parent, so only "a" is counted.
  expect(buildDashboardSummary({ project, actualSpend: 12_500 })).toMatchObject({
    remaining: -2500,
    locationsCount: 1,
    totalCrew: 0,
  })
})
