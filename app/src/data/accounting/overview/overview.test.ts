/*
 * Checks the sums and periods of the overview through its index, with small books whose results
 * can be worked out by hand. Most of the money falls in March 2026: one invoice of 1190 with 190
 * VAT and one meal of 119 with 19 VAT, which the tests spread and override as they need. The dates
 * and limits are tested in tables, while profitability, cost reader and open receivables get
 * records built in place. Amounts are compared exactly, so a change in rounding shows up here.
 */
import { describe, expect, it } from 'vitest'
import { withBankCosts } from '@/data/banking/matching/settledRecords'
import type { AssetInBooks } from '@/data/billing'
import { orderOf } from '@/data/invoices'
import type { BankTransaction } from '@/data/records/bankTransactions'
import type { ExpenseCategory } from '@/data/records/expenseCategories'
import type { Expense } from '@/data/records/expenses'
import type { AssetDisposal } from '@/data/records/fixedAssets'
import type { Invoice } from '@/data/records/invoices'
import { discountsKept } from '../events'
import * as overview from '.'

/**
 * A time without an offset is read as local, and noon keeps it well away from midnight on both
 * sides.
 */
const at = (day: string) => new Date(`${day}T12:00:00`)

// An end on the last day of a month is compared with the last day of the earlier one: 31 December
// with 30 November, 29 February 2024 with 28 February 2023. An unfinished quarter is compared with
// as many days of the one before, and an unknown name falls back to this year.
it.each([
  ['last-month', '2026-01-15', '2025-12-01', '2025-12-31', '2025-11-01', '2025-11-30'],
  ['this-quarter', '2026-01-15', '2026-01-01', '2026-01-15', '2025-10-01', '2025-10-15'],
  ['last-year', '2024-02-29', '2023-01-01', '2023-12-31', '2022-01-01', '2022-12-31'],
  ['last-month', '2024-02-29', '2024-01-01', '2024-01-31', '2023-12-01', '2023-12-31'],
  ['this-year', '2024-02-29', '2024-01-01', '2024-02-29', '2023-01-01', '2023-02-28'],
  ['nonsense', '2026-03-31', '2026-01-01', '2026-03-31', '2025-01-01', '2025-03-31'],
])('knows the days of %s on %s, and those before them', (preset, today, from, to, before, until) => {
  const period = overview.resolveOverviewPeriod(preset, at(today))
  expect(period).toMatchObject({ from, to })
  expect(overview.previousPeriod(period)).toEqual({ from: before, to: until })
})

it('takes own days only in their order', () => {
  const own = { preset: 'custom', from: '2026-02-01', to: '2026-02-10' }
  const period = overview.resolveOverviewPeriod(own, at('2026-05-05'))
  expect(period).toEqual(own)
  // Own days have no calendar unit, so ten days are compared with the ten right before them, 22 to
  // 31 January.
  expect(overview.previousPeriod(period)).toEqual({ from: '2026-01-22', to: '2026-01-31' })
  // With the end before the start, the days become those of this year, but the preset stays
  // "custom".
  const turned = { ...own, to: '2026-01-01' }
  expect(overview.resolveOverviewPeriod(turned, at('2026-05-05'))).toEqual({
    preset: 'custom',
    from: '2026-01-01',
    to: '2026-05-05',
  })
})

it('adds up the bank, without what is ignored', () => {
  const line = (amount: number, bookingDate: string, status: BankTransaction['status'] = 'matched') => ({
    amount,
    bookingDate,
    status,
    currency: 'EUR',
  })
  // The line of 31 March has a time and still belongs to a range that ends on that day. The francs
  // are left out of the outflow, as it is in euros.
  const lines = [
    line(100, '2026-03-31T10:00:00'),
    line(-40.1, '2026-03-02'),
    line(5, '2026-03-05', 'ignored'),
    line(7, '2025-01-01', 'unmatched'),
    { ...line(-900, '2026-03-06'), currency: 'CHF' },
  ]
  // The one unmatched line is from January 2025: it is counted although it lies outside the range,
  // while its 7 euros are not part of the inflow.
  const march = { inflow: 100, outflow: 40.1, unmatchedCount: 1, currency: 'EUR' }
  expect(overview.bankFlowsForRange(lines, { from: '2026-03-01', to: '2026-03-31' })).toEqual(march)
  // Asked on 9 March, the month still reaches to its end and includes the line of the 31st.
  expect(overview.currentMonthBankFlows(lines, at('2026-03-09'))).toEqual(march)
})

describe('the books of a period', () => {
  // Net 1000 and 19 % VAT make 1190. Fields given by a test come last and replace these.
  const invoice = (id: string, fields: Partial<Invoice>): Invoice => ({
    id,
    status: 'paid',
    invoiceDate: '2026-03-01',
    paidAt: '2026-03-05',
    total: 1190,
    subtotal: 1000,
    currency: 'EUR',
    lineItems: [{ id: 'l', quantity: 1, unitPrice: 1000, taxRate: 19 }],
    ...fields,
  })
  const meals: ExpenseCategory = { id: 'meals', nameDe: 'Bewirtung', nameEn: 'Meals', deductibilityPct: 70 }
  const expense: Expense = {
    id: 'e',
    status: 'final',
    occurredAt: '2026-03-03',
    amountEur: 119,
    taxAmountEur: 19,
    taxRate: 19,
    categoryId: 'meals',
  }
  const books = { invoices: [invoice('i', {})], expenses: [expense], expenseCategories: [meals] }
  const march = { from: '2026-03-01', to: '2026-03-31' }

  // Of the net 100 only 70 % count, plus the whole VAT of 19, which makes 89. The VAT position is
  // 190 less 19, so the share of 70 % doesn't touch it.
  it('counts the part of a cost that may be deducted, with its whole VAT', () => {
    expect(overview.buildOverviewSummary(march, books)).toEqual({
      income: 1190,
      expenses: 89,
      netProfit: 1101,
      vatPosition: 171,
      currency: 'EUR',
    })
    expect(overview.yearlyIncome(2026, books)).toBe(1190)
    // A year given as text is no number to yearlyIncome, which answers 0 instead of converting it.
    expect(overview.yearlyIncome('2026', books)).toBe(0)
    expect(overview.incomeByMonth(['2026-02', '2026-03'], books)).toEqual([
      { month: '2026-02', income: 0, expense: 0 },
      { month: '2026-03', income: 1190, expense: 89 },
    ])
    expect(overview.buildBwaStatement(march, books)).toMatchObject({
      revenue: 1190,
      totalCost: 89,
      operatingResult: 1101,
      costGroups: [{ label: 'Meals', amount: 89 }],
    })
    // Without revenue there is nothing to divide by, so the margin is null and not 0 or infinite.
    expect(overview.buildBwaStatement(march, { ...books, invoices: [] })).toMatchObject({
      operatingResult: -89,
      marginPct: null,
    })
  })

  // Each asset cost 1200 for one year, so 100 a month. Three months are gone by March, and 900 are
  // left of each.
  it('counts what assets were still worth in the month in which they left', () => {
    const asset = (id: string, disposal: Omit<AssetDisposal, 'date'>): AssetInBooks => ({
      id,
      source: 'manual',
      name: id,
      assetClass: 'equipment',
      item: {
        purchasePrice: 1200,
        usefulLifeYears: 1,
        purchaseDate: '2026-01-01',
        disposal: { date: '2026-03-09', ...disposal },
      },
    })
    const assets = [
      asset('lens', { reason: 'scrapped' }),
      asset('car', { reason: 'withdrawn_private' }),
      asset('drone', { reason: 'sold', proceedsNet: 500, vatRate: 19 }),
      asset('monitor', { reason: 'sold', proceedsNet: 700, vatRate: 19, isInvoiced: true }),
    ]
    const { income, expenses } = overview.buildOverviewSummary(march, { ...books, assets })
    // All four lose 900, hence 3600 of costs. Income gains 900 for the car taken out privately and
    // 595 for the drone, 500 with 19 % VAT. The monitor adds no income here because its sale is
    // invoiced.
    expect([income, expenses]).toEqual([1190 + 900 + 595, 89 + 3600])
    const [month] = overview.incomeByMonth(['2026-03'], { ...books, assets })
    // The monthly figures group by month instead of filtering by range, and have to arrive at the
    // same sums.
    expect(month).toMatchObject({ income, expense: expenses })
  })

  // If only the cancelled invoice were left out, its cancellation of -1000 would bring the revenue
  // of the project down to 0.
  it('says what projects earn, and leaves a cancelled invoice out with its cancellation', () => {
    const linked = { linkedProjectId: 'p' }
    const { rows, overhead, totals } = overview.buildProjectProfitability(
      [{ id: 'p', name: 'Halligkind' }, { id: 'idle' }],
      {
        invoices: [
          invoice('a', linked),
          invoice('b', { ...linked, status: 'cancelled' }),
          invoice('c', { ...linked, status: 'finalized', isStorno: true, subtotal: -1000 }),
        ],
        // The other project was deleted.
        expenses: [
          { ...expense, ...linked },
          expense,
          { ...expense, linkedProjectId: 'gone' },
          {
            id: 'tokyo',
            ...linked,
            occurredAt: '2026-03-04',
            amountOriginal: 90_000,
            currencyOriginal: 'JPY',
          },
        ],
        timeCostsByProject: { p: 300 },
      },
    )
    // The idle project has neither revenue nor costs and gets no row. The receipt in yen has no
    // amount in euros and no rate, so it adds nothing to the direct costs of 100.
    expect(rows).toEqual([
      {
        projectId: 'p',
        name: 'Halligkind',
        revenueNet: 1000,
        directCostNet: 100,
        laborCost: 300,
        totalCost: 400,
        margin: 600,
        marginPct: 60,
      },
    ])
    // The receipt without a project and that of the deleted one end up here, 100 each.
    expect(overhead).toMatchObject({ revenueNet: 0, totalCost: 200 })
    expect(totals).toMatchObject({ revenueNet: 1000, totalCost: 600 })
  })

  // The net of 899.99 splits by 500, 300 and 200 into 449.995, 269.997 and 179.998. Cut to cents,
  // two cents are missing, and they go to the largest remainders: 270 and 180. Rounding each part
  // by itself would add up to 900.
  it('gives each job its part of an invoice for a month, to the cent', () => {
    const day = { quantity: 1, taxRate: 19 }
    const month = invoice('month', {
      linkedProjectId: 'stream',
      subtotal: 900,
      globalDiscount: { type: 'percent', value: 10 },
      lineItems: [
        { ...day, id: 'a', unitPrice: 500 },
        { ...day, id: 'b', unitPrice: 300, linkedProjectId: 'interviews' },
        { ...day, id: 'c', unitPrice: 200, linkedProjectId: 'gone' },
      ],
    })
    const projects = [{ id: 'stream' }, { id: 'interviews' }]
    const { rows, overhead, totals } = overview.buildProjectProfitability(projects, {
      invoices: [month],
      keptOf: () => ({ net: 0.01 }),
    })
    expect(rows.map(({ revenueNet }) => revenueNet)).toEqual([449.99, 270])
    // The line of the unknown project counts as overhead, so rows and overhead together still make
    // up the total.
    expect([overhead?.revenueNet, totals.revenueNet]).toEqual([180, 899.99])
  })

  // The customer kept 23.80 of 1190, which is 20 net at 19 % VAT.
  it('counts less where a customer has kept a discount for paying early', () => {
    const part = { id: 'p', amount: 1166.2, discount: 23.8, paidAt: '2026-03-02' }
    const early = invoice('a', { linkedProjectId: 'p', manualPayments: [part], paidAt: '2026-03-02' })
    const keptOf = discountsKept({ invoices: [early] })
    expect(keptOf(early)).toEqual({ gross: 23.8, net: 20 })
    // The gross stays in the money of the invoice, while the net is converted to euros: 20 times
    // 0.9.
    expect(keptOf({ ...early, currency: 'USD', fxRate: 0.9 })).toEqual({ gross: 23.8, net: 18 })
    const { totals } = overview.buildProjectProfitability([{ id: 'p' }], { invoices: [early], keptOf })
    expect(totals.revenueNet).toBe(980)
    // The order is still billed in full; the discount lowers only what counts as paid.
    expect(orderOf([{ ...early, chainId: 'o' }], 'o', (one) => keptOf(one).gross)).toMatchObject({
      billed: 1190,
      paid: 1166.2,
    })
  })

  it('knows projects that another company has billed, and that are none of the business of this one', () => {
    // Gives each job a line of its own and puts the first one on the invoice as well.
    const billing = (...jobs: (string | null)[]) =>
      invoice(String(jobs), {
        linkedProjectId: jobs[0] ?? null,
        lineItems: jobs.map((job) => ({
          id: `${job}`,
          quantity: 1,
          unitPrice: 100,
          linkedProjectId: job ?? '',
        })),
      })
    const own = [billing('own', 'later that month')]
    const books = { invoices: own, expenses: [{ ...expense, linkedProjectId: 'both' }, expense] }
    const all = [...own, billing('other', 'also other'), billing('both', 'later that month'), billing(null)]
    // "both" is left out because the own books have a receipt for it, "later that month" because
    // an own invoice has a line for it, and the invoice without a project because the empty id
    // counts as known.
    expect([...overview.billedElsewhere(books, all)]).toEqual(['other', 'also other'])
    expect(overview.billedElsewhere({ invoices: all, expenses: [] }, all).size).toBe(0)
  })

  it('costs a project less where a discount was kept for paying a bill early, noted by hand or by the bank', () => {
    const costOf = overview.createCostReader({
      expenseCategories: [{ id: 'hire', code: '6835', ustvaKey: '66' }],
    })
    const bill = { id: 'b', categoryId: 'hire', amountEur: 1190, taxAmountEur: 190, taxRate: 19 }
    const manualPayments = [{ id: 'p', amount: 1166.2, discount: 23.8, date: '2026-03-02' }]
    const payments = [{ day: '2026-03-02', amount: 1166.2 }]
    const byBank = withBankCosts(bill, { amount: 1190, day: '2026-03-02', payments })
    // The bill costs 1000 net. The 23.80 kept are 20 net, whether noted with the payment or seen
    // from the 1166.20 that left the bank for 1190.
    expect([bill, { ...bill, manualPayments }, byBank].map(costOf)).toEqual([1000, 980, 980])
  })

  it('counts what assets lose in place of their price, and no VAT', () => {
    const costOf = overview.createCostReader({
      expenseCategories: [{ id: 'vat', code: '3820', ustvaKey: null }],
    })
    const bought = { id: 'x', status: 'final', amountEur: 1190, taxAmountEur: 190, taxRate: 19 } as const
    expect(costOf(bought)).toBe(1000)
    // At a rate of 20 the VAT isn't taken off, and the full 1190 is the cost.
    expect(costOf({ ...bought, taxRate: 20 })).toBe(1190)
    // The price of gear that is owned counts as 0, since its yearly loss is a cost of its own,
    // like the 250 below. Counting both would charge the project twice.
    expect(costOf({ ...bought, linkedOwnedGearId: 'camera' })).toBe(0)
    expect(costOf({ id: 'y', amountEur: 250, autoSource: 'afa', linkedGearItemId: 'camera' })).toBe(250)
    expect(costOf({ id: 'z', amountEur: 900, categoryId: 'vat' })).toBe(0)
  })

  it('counts receipts for a budget in francs as they are, without a rate, and none in euros', () => {
    const costOf = overview.createCostReader({ currency: 'CHF' })
    const train = { id: 'train', amountOriginal: 45, currencyOriginal: 'CHF' }
    const hotel = { id: 'hotel', amountOriginal: 238, amountEur: 238 }
    // The second ticket has a rate and an amount in euros, and still counts with its 45 francs.
    // The hotel names no original currency, so it is not in francs and counts as 0.
    expect([train, { ...train, fxRate: 1.06, amountEur: 47.7 }, hotel].map(costOf)).toEqual([45, 45, 0])
  })

  it('knows what is still owed', () => {
    const open = [
      invoice('part', { status: 'partially_paid', paidAmount: 500 }),
      invoice('late', { status: 'overdue', total: 100 }),
      invoice('paid', {}),
      invoice('draft', { status: 'draft' }),
    ]
    // 1190 less the 500 already paid leaves 690, and with the late 100 that makes 790. Drafts and
    // paid invoices are skipped by their status.
    expect(overview.computeOpenReceivables(open)).toEqual({
      openTotal: 790,
      openCount: 2,
      overdueTotal: 100,
      overdueCount: 1,
    })
  })
})

// The lower and the blocking limit are reached at their exact amount, the yearly one only above
// it: 25,000 is still "soft", a cent more is "hard".
it('sorts revenue by the limits of small businesses', () => {
  const classes = [19_999, 20_000, 25_000, 25_000.01, 100_000, Number.NaN].map((revenue) =>
    overview.classifyKleinunternehmerRevenue(revenue),
  )
  expect(classes).toEqual(['none', 'soft', 'soft', 'hard', 'blocking', 'none'])
})

// The same 26,000 is "hard" in its own year and "blocking" from the next, still measured against
// 25,000. The 24,000 of last year stayed below that and don't matter in 2027. Switzerland has no
// limits here, so even 120,000 gives null.
it.each([
  ['DE', '2026-12-30', 26_000, { step: 'hard', year: 2026, income: 26_000, limit: 25_000 }],
  ['DE', '2027-01-01', 26_000, { step: 'blocking', year: 2026, income: 26_000, limit: 25_000 }],
  ['DE', '2027-01-01', 24_000, null],
  ['AT', '2026-12-30', 26_000, null],
  ['AT', '2026-12-30', 56_000, { step: 'hard', year: 2026, income: 56_000, limit: 55_000 }],
  ['AT', '2026-12-30', 61_000, { step: 'blocking', year: 2026, income: 61_000, limit: 60_500 }],
  ['CH', '2026-12-30', 120_000, null],
])('tells a small business in %s on %s what %d € received in 2026 mean', (country, day, total, expected) => {
  const sale: Invoice = {
    id: 'i',
    status: 'paid',
    paidAt: '2026-11-05',
    total,
    taxTreatment: 'kleinunternehmer',
  }
  expect(
    overview.incomeLimitOn(day, {
      invoices: [sale],
      expenses: [],
      expenseCategories: [],
      isSmallBusiness: true,
      country,
    }),
  ).toEqual(expected)
})

// The largest amount is taken as 1, and a negative expense gets a height of 0 instead of a bar
// below the base line. That line is at 176: 200 less 24 at the bottom.
it('draws a year without money flat', () => {
  const months = Array.from({ length: 12 }, (_, index) => ({ month: `${index}`, income: 0, expense: -5 }))
  const { max, bars, baseY } = overview.buildIncomeExpenseChart(months)
  expect([max, baseY, bars[3]?.expense.height]).toEqual([1, 176, 0])
})
