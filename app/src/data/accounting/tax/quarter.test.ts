/*
 * Checks that one set of books yields matching figures in the VAT return, the EU sales list, the
 * yearly profit, the overview, the DATEV export and the double-entry journal. The tests of a
 * quarter share `sold` and `books` and run once in each of three time zones; the others build
 * small books of their own. Expected amounts are written out as numbers, so a change to the shared
 * books shifts them in several tests at once. The CSV texts are read back into rows and summed, so
 * that they can be held against the same totals.
 */
import { roundMoney } from '@common/money'
import { computeTotals } from '@common/sales/totals'
import { afterAll, beforeAll, describe, expect, it, vi } from 'vitest'
import { buildDatevBuchungsstapel } from '@/data/datev'
import type { BankTransactionLink } from '@/data/records/bankTransactionLinks'
import type { BankTransaction } from '@/data/records/bankTransactions'
import type { CashBookEntry } from '@/data/records/cashBookEntries'
import type { Expense } from '@/data/records/expenses'
import type { Invoice } from '@/data/records/invoices'
import type { TaxBooks } from '..'
import { buildBilanzModel, fiscalYearAt } from '../ledger'
import {
  buildCategoryBreakdown,
  buildOverviewSummary,
  buildProjectProfitability,
  incomeByMonth,
} from '../overview'
import { buildEuerAuditCsvs, buildEuerSummary, buildUstvaCsv, buildUstvaSummary, buildZmSummary } from '.'

/**
 * Stands in for the translations and gives back the default text that the caller passes as second
 * argument.
 */
const t = (_: string, english: string) => english
/**
 * The rate serves as the id, so two lines with the same rate in one invoice would share it.
 */
const line = (unitPrice: number, taxRate: number) => ({ id: `${taxRate}`, quantity: 1, unitPrice, taxRate })
/**
 * Takes the gross amount and works out the VAT inside it: 119 at 19 % holds 19, 107 at 7 % holds
 * 7, and a rate of 0 gives 0.
 */
const cost = (id: string, occurredAt: string, gross: number, rate: number, categoryId: string): Expense => ({
  id,
  occurredAt,
  categoryId,
  status: 'final',
  amountEur: gross,
  taxRate: rate,
  taxAmountEur: roundMoney(gross - gross / (1 + rate / 100)),
})

/**
 * Between them these cover three rates in one invoice, a sale under reverse charge, and an invoice
 * of 2025 whose cancellation falls into 2026. Only the cancellation may count in 2026, with its
 * negative amounts.
 */
const sold = [
  {
    id: 'kranich',
    invoiceNumber: 'RE-2026-1',
    status: 'partially_paid',
    invoiceDate: '2026-01-15',
    lineItems: [line(1000, 19), line(200, 7), line(50, 0)],
    customerSnapshot: { name: 'Kranich & Łoś' },
  },
  {
    id: 'lyon',
    invoiceNumber: 'RE-2026-2',
    status: 'paid',
    invoiceDate: '2026-02-01',
    // In Germany this is 20 February, in Los Angeles still the 19th.
    paidAt: '2026-02-20T00:30:00+01:00',
    taxTreatment: 'reverse_charge',
    lineItems: [line(2500, 0)],
    customerSnapshot: { name: 'Lumière', ustIdNr: 'FR 12 345678901' },
  },
  {
    id: 'winter',
    invoiceNumber: 'RE-2025-9',
    status: 'cancelled',
    invoiceDate: '2025-12-20',
    paidAt: '2025-12-28',
    lineItems: [line(800, 19)],
  },
  {
    id: 'winterS',
    invoiceNumber: 'RE-2026-3',
    status: 'finalized',
    invoiceDate: '2026-01-08',
    isStorno: true,
    cancelsInvoiceId: 'winter',
    lineItems: [line(-800, 19)],
  },
].map((invoice): Invoice => {
  // The totals come from the lines, so they cannot drift apart: "kranich" has 1250 net and 204
  // VAT, 1454 in all.
  const { subtotal, taxAmount, total } = computeTotals(invoice as Invoice)
  return { ...(invoice as Invoice), subtotal, taxAmount, total }
})
/**
 * Half of the 1454 from "kranich" comes in 2026 and half in 2027, which sets what was invoiced
 * apart from what was paid. "unpaid" is a bill without a payment: it counts for VAT and in the
 * journal, but not for the yearly profit.
 */
const books: TaxBooks = {
  invoices: sold,
  expenses: [
    cost('lens', '2026-01-20', 119, 19, 'hire'),
    cost('train', '2026-02-11', 107, 7, 'travel'),
    cost('insurance', '2026-02-12', 60, 0, 'insurance'),
    cost('grading', '2026-03-02', 500, 0, 'abroad'),
    cost('dinner', '2026-03-03', 119, 19, 'dinner'),
    { ...cost('unpaid', '2026-03-31', 238, 19, 'hire'), isVendorBill: true },
  ],
  expenseCategories: [
    { id: 'hire', code: '6835', ustvaKey: '66' },
    { id: 'travel', code: '6650', ustvaKey: '66' },
    { id: 'insurance', code: '6400', ustvaKey: null },
    { id: 'abroad', code: '5923', ustvaKey: '46+67' },
    { id: 'dinner', code: '6822', ustvaKey: '66', euerLine: '43', deductibilityPct: 70 },
  ],
  bankTransactions: [
    { id: 'half', bookingDate: '2026-02-10', amount: 727 } as BankTransaction,
    { id: 'rest', bookingDate: '2027-01-04', amount: 727 } as BankTransaction,
  ],
  bankTransactionLinks: ['half', 'rest'].map(
    (transactionId) =>
      ({
        id: transactionId,
        transactionId,
        entityType: 'invoice',
        entityId: 'kranich',
        allocatedAmount: 727,
      }) as BankTransactionLink,
  ),
  cashBookEntries: [
    {
      id: 'prints',
      belegNr: 1,
      entryDate: '2026-03-10',
      type: 'income',
      direction: 'in',
      sourceType: 'native',
      amountGross: 59.5,
      vatAmount: 9.5,
      vatRate: 19,
    } as CashBookEntry,
  ],
}

/**
 * Splits at each semicolon, even inside quotes, so the test data must not have any in names or
 * labels.
 */
const readCsv = (csv: string) =>
  csv
    .trim()
    .split('\r\n')
    .map((row) => row.split(';'))
/**
 * Reads '"47,50"' as 47.5. A missing column counts as 0.
 */
const amount = (text = '') => Number(text.replaceAll('"', '').replace(',', '.'))
/**
 * Rounds at the end, because added fractions would otherwise miss the exact values that `toBe` and
 * `toEqual` ask for.
 */
const sum = (amounts: number[]) => roundMoney(amounts.reduce((total, each) => total + each, 0))

it('declares goods that left the EU as exports, and services there as not taxable', () => {
  const abroad = (kind?: 'goods'): Invoice => ({
    ...(sold[0] as Invoice),
    id: kind ?? 'services',
    lineItems: [line(1000, 0)],
    taxTreatment: 'outside_eu',
    ...(kind && { intraCommunityKind: kind }),
  })
  // Services come first here and goods first in the result: the rows follow the order of the form,
  // not that of the invoices.
  const invoices = [abroad(), abroad('goods')]
  // With "soll" the day of the invoice decides, so no payments are needed.
  const { rows } = buildUstvaSummary(
    { year: 2026 },
    { invoices, expenses: [], expenseCategories: [], taxation: 'soll' },
  )
  expect(rows.map(({ kz, base, tax }) => [kz, base, tax])).toEqual([
    ['43', 1000, 0],
    ['45', 1000, 0],
  ])
})

it.each(['soll', 'ist'] as const)(
  'lists a sale to the EU as the VAT return does, less what was kept for paying early, if VAT is owed by "%s"',
  (taxation) => {
    // Invoice and payment lie on either side of the end of a quarter: 2500 is invoiced in March,
    // and in April 2450 arrives while 50 is kept.
    const lyon = { ...(sold[1] as Invoice), invoiceDate: '2026-03-30' }
    const line = { id: 'b', bookingDate: '2026-04-02', amount: 2450, currency: 'EUR' } as BankTransaction
    const link = { transactionId: 'b', entityType: 'invoice', entityId: lyon.id } as BankTransactionLink
    const paid: TaxBooks = {
      invoices: [lyon],
      expenses: [],
      expenseCategories: [],
      bankTransactions: [line],
      bankTransactionLinks: [{ ...link, allocatedAmount: 2450, discountApplied: 50 }],
      taxation,
    }
    // Pairs the bases of the EU sales list with those of the VAT return for each quarter, so that
    // a difference shows side by side.
    const listed = ([1, 2] as const).map((quarter) => {
      const period = { year: 2026, quarter }
      const declared = buildUstvaSummary(period, paid).rows.map(({ base }) => base)
      return [buildZmSummary({ ...paid, period }).lines.map(({ base }) => base), declared]
    })
    // The first quarter keeps its full 2500, and the 50 lowers the second one. This holds for
    // "ist" as well, although the money arrives in April.
    expect(listed).toEqual([
      [[2500], [2500]],
      [[-50], [-50]],
    ])
  },
)

// Days must not depend on the clock of the machine. The zones lie on both sides of UTC, so a day
// read in local time would slip in at least one of them.
describe.each(['Europe/Berlin', 'America/Los_Angeles', 'Pacific/Auckland'])('a quarter in %s', (place) => {
  beforeAll(() => vi.stubEnv('TZ', place))
  afterAll(() => vi.unstubAllEnvs())

  it('is declared as one works it out by hand', () => {
    // Rate 19 %: 1000 from "kranich", less 800 for the cancellation, plus 50 from the till make
    // 250, with 190 - 152 + 9.5 = 47.5 VAT. Input VAT is 19 + 7 + 19 + 38 = 83, where the dinner
    // counts in full and the open bill is included. The 500 from abroad bring 95 that are both
    // owed and deducted.
    const ustva = buildUstvaSummary({ year: 2026, quarter: 1 }, books)
    expect(ustva.rows.map(({ kz, base, tax }) => [kz, base, tax])).toEqual([
      ['81', 250, 47.5],
      ['86', 200, 14],
      ['21', 2500, 0],
      ['46', 500, 95],
      ['66', null, 83],
      ['67', null, 95],
    ])
    // 47.5 + 14 + 95 owed, less 83 + 95 deducted; below 0 means that money comes back.
    expect(ustva.total).toBe(-21.5)
    const csv = readCsv(buildUstvaCsv(ustva, { t }))
    expect(csv[1]).toEqual(['81', 'Umsätze zu 19 %', '250', '47,50'])
    // The blanks in the VAT number are gone, and the domestic sales to "kranich" cause no warning
    // since they are not under reverse charge.
    expect(buildZmSummary({ period: { year: 2026, quarter: 1 }, invoices: sold })).toMatchObject({
      lines: [{ vatId: 'FR12345678901', artCode: 'S', base: 2500 }],
      warnings: [],
    })
  })

  it('costs a business in Austria the same in its return, its projects and its double-entry books', () => {
    // 120 gross at 20 % are 100 net and 20 VAT.
    const expenses = [{ ...cost('studio', '2026-02-01', 120, 20, 'hire'), linkedProjectId: 'p' }]
    const expenseCategories = [{ id: 'hire', code: '6835', ustvaKey: '66' }]
    const money: TaxBooks = { invoices: [], expenses, expenseCategories, taxation: 'soll', country: 'AT' }
    const { total } = buildUstvaSummary({ year: 2026, quarter: 1 }, money)
    const { rows } = buildProjectProfitability([{ id: 'p' }], { expenses, expenseCategories, country: 'AT' })
    const fiscalYear = { id: 'y', start: '2026-01-01', end: '2026-12-31' }
    const { journal } = buildBilanzModel({ ...money, money, companyId: 'one', fiscalYear })
    // Takes the amounts of all legs without their accounts: the test only asks that 100 and 20 are
    // both booked.
    const booked = journal.flatMap(({ legs }) => legs.map(({ amount: of }) => of))
    expect([total, rows[0]?.directCostNet, booked]).toEqual([-20, 100, expect.arrayContaining([100, 20])])
  })

  // Each country gets the same two kinds of customer with the roles swapped. A number that begins
  // with the seller's own country code is left out and reported, though its form is valid.
  it.each([
    ['DE', ['ATU12345678'], 'DE123456789'],
    ['AT', ['DE123456789'], 'ATU12345678'],
  ])('lists what a business in %s has sold to other countries', (country, listed, own) => {
    // The domestic customer comes first, which shows that the loop goes on after a warning.
    const invoices = [own, ...listed].map(
      (ustIdNr): Invoice => ({
        id: ustIdNr,
        status: 'sent',
        invoiceDate: '2026-02-01',
        taxTreatment: 'reverse_charge',
        lineItems: [line(100, 0)],
        customerSnapshot: { ustIdNr },
      }),
    )
    const { lines, warnings } = buildZmSummary({ period: { year: 2026, quarter: 1 }, invoices, country })
    expect(lines.map(({ vatId }) => vatId)).toEqual(listed)
    expect(warnings).toEqual([{ invoiceId: own, reason: 'domestic_recipient' }])
  })

  it('counts for the year with what was paid in it', () => {
    // Only payments count. Taxed sales are 500 + 100 from the half of "kranich", plus 50 from the
    // till, less 800 paid back: -150. The VAT received is 95 + 7 + 9.5 - 152 = -40.5. Of the
    // dinner 70 of 100 net may be deducted, but its VAT of 19 in full, so input VAT is 19 + 7 + 19
    // = 45.
    const euer = buildEuerSummary(2026, books)
    expect(Object.fromEntries(euer.rows.map(({ code, amount: of }) => [code, of]))).toEqual({
      'BMF-11': -150,
      'BMF-12': 2525,
      'BMF-16': -40.5,
      'BMF-23': -500,
      travel: -100,
      hire: -100,
      fees: -60,
      inputVat: -45,
      '43': -70,
    })
    expect(euer).toMatchObject({ income: 2334.5, expenses: -875, profit: 1459.5 })
    const { einnahmen, ausgaben, storno } = buildEuerAuditCsvs(euer, books, t)
    // Skips the one heading line and adds up the sixth column.
    const total = (csv: string) =>
      sum(
        readCsv(csv)
          .slice(1)
          .map((row) => amount(row[5])),
      )
    // Expenses are positive in their own file. The cancellation, 800 plus 152 VAT, is listed apart
    // and is also part of the 2334.5.
    expect([einnahmen, ausgaben, storno].map(total)).toEqual([2334.5, 875, -952])
  })

  // The overview has no code in common with the rows above in this test, only the books, and
  // states expenses as a positive number. By month and by category they must add up to the same
  // 875.
  it('earns the same on the overview', () => {
    const year = { from: '2026-01-01', to: '2026-12-31' }
    const figures = { income: 2334.5, expenses: 875, netProfit: 1459.5 }
    expect(buildOverviewSummary(year, books)).toMatchObject(figures)
    const months = Array.from({ length: 12 }, (_, month) => `2026-${String(month + 1).padStart(2, '0')}`)
    const byMonth = incomeByMonth(months, books)
    expect(sum(byMonth.map(({ income }) => income))).toBe(2334.5)
    expect(sum(byMonth.map(({ expense }) => expense))).toBe(875)
    expect(sum(buildCategoryBreakdown(year, books).map((group) => group.amount))).toBe(875)
  })

  it('has the same VAT in double-entry books, and what was paid in bank and till', () => {
    const { journal, failed } = buildBilanzModel({
      ...books,
      money: books,
      companyId: 'c',
      fiscalYear: fiscalYearAt('2026-02-01', [], 'c'),
    })
    expect(failed).toEqual([])
    // Credit counts as positive and debit as negative, so income and VAT owed are above 0, and
    // input VAT, bank and till below.
    const balanceOf = (account: string) =>
      sum(
        journal
          .flatMap(({ legs }) => legs.filter(({ accountNumber }) => accountNumber === account))
          .map((leg) => (leg.side === 'haben' ? leg.amount : -leg.amount)),
      )
    // The 83 of input VAT from the return are split by rate here: 76 at 19 % and 7 at 7 %. The 95
    // for the receipt from abroad stand once on each side.
    const numbers = ['3806', '3801', '1406', '1401', '3837', '1407', '4400', '4300', '4200', '4336']
    expect(numbers.map(balanceOf)).toEqual([47.5, 14, -76, -7, 95, -95, 250, 200, 50, 2500])
    // Half of an invoice and a bill are open.
    expect(['1200', '3300', '1800', '1600'].map(balanceOf)).toEqual([-727, 238, -1370, -59.5])
  })

  it('gives the tax adviser the same VAT', () => {
    const { invoices, expenses, expenseCategories: categories, cashBookEntries } = books
    const batch = buildDatevBuchungsstapel({
      invoices,
      expenses,
      categories,
      cashBookEntries,
      company: {},
      period: { year: 2026 },
    })
    // The first two lines are headings, not bookings.
    const rows = readCsv(batch.csv).slice(2)
    expect(rows).toHaveLength(batch.rowCount)
    // Adds up the amounts of the rows that have the given value in one column, "S" as positive and
    // "H" as negative.
    const gross = (position: number, value: string) =>
      sum(
        rows
          .filter((row) => row[position]?.replaceAll('"', '') === value)
          .map((row) => (row[1] === '"S"' ? 1 : -1) * amount(row[0])),
      )
    // These are gross amounts, unlike in the journal: 1190 - 952 + 59.5 = 297.5 for 19 %.
    expect([gross(7, '4400'), gross(7, '4300'), gross(7, '4200'), gross(7, '4336')]).toEqual([
      297.5, 214, 50, 2500,
    ])
    // The tax key says which rate is inside: 119 + 119 + 238 = 476 for key 9, and 107 for key 8.
    expect([gross(8, '9'), gross(8, '8'), gross(6, '5923')]).toEqual([476, 107, 500])
  })

  const taxLine = (ratePercent: number, netAmount: number, taxAmount = 0) => ({
    id: `${ratePercent}`,
    ratePercent,
    netAmount,
    taxAmount,
  })
  // A receipt gives one booking for each of its tax lines. Negative lines turn to "H" with a
  // positive amount, and a line without VAT has an empty key, hence the blank at the end of '10,00
  // H '. With the voucher 119 - 10 = 109 was paid.
  it.each([
    [
      'a supplier’s credit note',
      -226,
      [taxLine(19, -100, -19), taxLine(7, -100, -7)],
      ['119,00 H 9', '107,00 H 8'],
    ],
    ['a receipt that prints one rate', 119, [taxLine(19, 100, 19)], ['119,00 S 9']],
    [
      'a receipt that was paid with a voucher, too',
      109,
      [taxLine(19, 100, 19), taxLine(0, -10)],
      ['119,00 S 9', '10,00 H '],
    ],
  ])('tells the tax adviser the VAT rates of %s', (_, total, taxLines, bookings) => {
    const expense: Expense = {
      id: 'one',
      status: 'final',
      occurredAt: '2026-02-03',
      amountOriginal: total,
      amountEur: total,
      taxLines,
    }
    const { csv } = buildDatevBuchungsstapel({
      invoices: [],
      expenses: [expense],
      categories: [],
      company: {},
      period: { year: 2026 },
    })
    const rows = readCsv(csv).slice(2)
    expect(rows.map((row) => [row[0], row[1], row[8]].join(' ').replaceAll('"', ''))).toEqual(bookings)
  })
})

// VAT paid shortly after New Year belongs to the old year if it was also due around then: 50 + 171
// = 221 for 2026. The payment of 11 January is too late, and the bill due on 10 December was due
// too early, so both stay in 2027: 30 + 40 = 70.
it('counts the VAT that is paid by 10 January in the year for which it is due', () => {
  const paid = (id: string, occurredAt: string, amountEur: number): Expense => ({
    id,
    occurredAt,
    amountEur,
    categoryId: 'vat',
    status: 'final',
  })
  const expenses = [
    paid('of November', '2026-12-10', 50),
    paid('of December', '2027-01-08', 171),
    paid('late', '2027-01-11', 30),
    {
      ...paid('due long before', '2026-12-10', 40),
      isVendorBill: true,
      dueDate: '2026-12-10',
      manualPayments: [{ id: 'at last', amount: 40, date: '2027-01-05' }],
    },
  ]
  const books: TaxBooks = {
    invoices: [],
    expenses,
    expenseCategories: [{ id: 'vat', code: '3820', ustvaKey: null }],
  }
  expect([2026, 2027].map((year) => buildEuerSummary(year, books).expenses)).toEqual([-221, -70])
})

it('leaves a year as it was for whoever charges VAT from the next one on', () => {
  // One receipt and one till entry in each year, the same but for the day, so only the change on 1
  // January can explain a difference.
  const till = { sourceType: 'native', type: 'expense', direction: 'out', amountGross: 11.9, vatRate: 19 }
  const days = ['2026-12-28', '2027-01-05']
  const given: TaxBooks = {
    invoices: [],
    expenses: days.map((day) => cost(day, day, 119, 19, 'hire')),
    expenseCategories: [{ id: 'hire', code: '6835' }],
    cashBookEntries: days.map(
      (entryDate) => ({ ...till, id: entryDate, entryDate, vatAmount: 1.9 }) as CashBookEntry,
    ),
    vatChanges: [{ day: '2027-01-01', wasSmallBusiness: true }],
  }
  // Asks the return, the export and the journal about the same year, since each must find out by
  // itself from which day VAT counts.
  const toldOf = (year: number) => {
    const { applicable, total } = buildUstvaSummary({ year }, given)
    const { csv } = buildDatevBuchungsstapel({
      ...given,
      categories: given.expenseCategories,
      company: { vatChanges: given.vatChanges },
      period: { year },
    })
    const fiscalYear = fiscalYearAt(`${year}-01-01`, [], 'one')
    const { journal } = buildBilanzModel({ ...given, companyId: 'one', fiscalYear })
    // The account for input VAT at 19 %; any leg on it means that VAT was split off.
    const inputVat = journal
      .flatMap(({ legs }) => legs)
      .filter(({ accountNumber }) => accountNumber === '1406')
    return {
      applicable,
      total,
      keys: readCsv(csv)
        .slice(2)
        .map((row) => row[8]?.replaceAll('"', '')),
      inJournal: inputVat.length > 0,
    }
  }
  // Both costs are still exported, but without a tax key.
  expect(toldOf(2026)).toEqual({ applicable: false, total: 0, keys: ['', ''], inJournal: false })
  // 19 from the receipt and 1.9 from the till come back.
  expect(toldOf(2027)).toEqual({ applicable: true, total: -20.9, keys: ['9', '9'], inJournal: true })
})

// The rates 7 % and 19 % are German: a business in Germany gets 7 + 19 = 26 back, one in Austria
// nothing, and its bookings carry no key.
it.each([
  ['Germany', undefined, ['9', '8'], -26],
  ['Austria', 'AT', ['', ''], 0],
])('gives a business in %s back what German receipts have of VAT, or nobody', (_, country, keys, total) => {
  const given: TaxBooks = {
    invoices: [],
    expenses: [cost('hotel', '2027-01-02', 107, 7, 'hire'), cost('taxi', '2027-01-02', 119, 19, 'hire')],
    expenseCategories: [{ id: 'hire', code: '6835' }],
    country,
  }
  const { csv } = buildDatevBuchungsstapel({
    ...given,
    categories: given.expenseCategories,
    company: { country },
    period: { year: 2027 },
  })
  const booked = readCsv(csv)
    .slice(2)
    .map((row) => row[8]?.replaceAll('"', ''))
  // Sorted downwards, so the order of the bookings does not matter.
  expect(booked.toSorted().toReversed()).toEqual(keys)
  expect(buildUstvaSummary({ year: 2027 }, given).total).toBeCloseTo(total)
})

// The deposit of 765 bore no VAT. The closing invoice has 2550 net and 484.5 VAT, so 3034.5 less
// 765 leaves 2269.5 to pay.
it('counts what a deposit from the time of a small business has left of a sale with VAT as one sum', () => {
  const deposit: Invoice = {
    id: 'deposit',
    invoiceDate: '2026-12-18',
    total: 765,
    isAbschlag: true,
    taxTreatment: 'kleinunternehmer',
    status: 'paid',
    paidAt: '2026-12-22',
    lineItems: [line(765, 0)],
  }
  // Has rate 0 like the deposit itself, and `sourceRef` points to that invoice by its id.
  const deduction = { ...line(-765, 0), isDeduction: true, sourceRef: { kind: 'invoice', id: 'deposit' } }
  const closing: Invoice = {
    id: 'closing',
    invoiceDate: '2027-01-14',
    total: 2269.5,
    taxAmount: 484.5,
    status: 'paid',
    paidAt: '2027-01-20',
    lineItems: [line(2550, 19), deduction],
  }
  const given = {
    invoices: [deposit, closing],
    expenses: [],
    expenseCategories: [],
    vatChanges: [{ day: '2027-01-01', wasSmallBusiness: true }],
  }
  const rowsOf = (year: number) =>
    buildEuerSummary(year, given).rows.map(({ code, amount }) => [code, amount])
  expect(rowsOf(2026)).toEqual([['BMF-14', 765]])
  // 2550 - 765 = 1785 stand in one row with the taxed sales, not as a negative sum in the row for
  // small businesses. With the VAT that makes the 2269.5 paid in 2027.
  expect(rowsOf(2027)).toEqual([
    ['BMF-11', 1785],
    ['BMF-16', 484.5],
  ])
  const { csv } = buildDatevBuchungsstapel({ ...given, categories: [], company: {}, period: { year: 2027 } })
  const accounts = readCsv(csv)
    .slice(2)
    .map((row) => [row[0], row[7]])
  // The export keeps the two apart: the whole sale with its VAT, and the deposit on the account
  // for sales without VAT.
  expect(accounts).toEqual([
    ['3034,50', '4400'],
    ['765,00', '4185'],
  ])
  const fiscalYear = fiscalYearAt('2027-01-01', [], 'one')
  const { journal } = buildBilanzModel({ ...given, companyId: 'one', fiscalYear })
  const legs = journal.flatMap((entry) => entry.legs)
  // A debit, as it takes back the income that was booked there for the deposit.
  expect(legs).toContainEqual(expect.objectContaining({ accountNumber: '4185', side: 'soll', amount: 765 }))
})
