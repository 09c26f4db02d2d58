/*
 * Pins down the rules for expenses as tables of cases: splitting VAT, missing receipts, doubles,
 * filters, the CSV export, occasions, and which VAT comes back. The cases share a small builder
 * that makes a finished manual expense, and each names just the fields that matter to it. The
 * functions are called directly with plain objects, so no setup or order between the tests is
 * needed.
 */
import { expect, it } from 'vitest'
import type { Expense } from '@/data/records/expenses'
import { isMissingReceipt, listExpenses } from './expenseList'
import { expensesToCsv } from './expensesCsv'
import { findDouble } from './findDouble'
import { isGenericOccasion } from './hospitality'
import { inputTaxOf } from './inputTax'
import { missingForFinal } from './readiness'
import { taxFieldsOf } from './taxFields'
import { splitByRates } from './taxLines'

/**
 * Later fields win, so a case can replace the id, status or kind too.
 */
const expense = (fields: Partial<Expense>): Expense => ({
  id: 'one',
  status: 'final',
  kind: 'manual',
  ...fields,
})

// Each row holds the gross total, the printed pairs of rate and tax, and the expected pairs of
// rate and net. In the first, 11.75 / 0.19 gives 61.84 and 1.12 / 0.07 gives 16.00, three cents
// too much; the 7 % line is expected to take what is left, 90.68 - 12.87 - 61.84 = 15.97. In the
// second, 122 - 107 leaves 15 at 0 %, and the rate with no tax gets no line.
it.each<[number, [number, number][], [number, number][]]>([
  // The nets that follow from the printed taxes miss the total by some cents.
  [
    90.68,
    [
      [19, 11.75],
      [7, 1.12],
    ],
    [
      [19, 61.84],
      [7, 15.97],
    ],
  ],
  // A hotel with a city tax.
  [
    122,
    [
      [7, 7],
      [19, 0],
    ],
    [
      [7, 100],
      [0, 15],
    ],
  ],
  [-119, [[19, -19]], [[19, -100]]],
])('splits %d by the taxes that a receipt prints', (gross, printed, nets) => {
  const taxes = printed.map(([ratePercent, taxAmount]) => ({ ratePercent, taxAmount }))
  // With these defaults a field that is left out fails an expectation below instead of throwing
  // here.
  const {
    taxLines = [],
    taxAmountOriginal = 0,
    amountNetOriginal = 0,
  } = taxFieldsOf(gross, splitByRates(gross, taxes))
  expect(taxLines.map(({ ratePercent, netAmount }) => [ratePercent, netAmount])).toEqual(nets)
  const sum = taxLines.reduce((total, { netAmount, taxAmount }) => total + netAmount + taxAmount, 0)
  // Five digits forgive the noise of floating-point sums but not a missing cent.
  expect(sum).toBeCloseTo(gross, 5)
  expect(taxAmountOriginal + amountNetOriginal).toBeCloseTo(gross, 5)
})

// The first row is the base case that lacks a receipt; each later one changes a single field that
// is enough to excuse it.
it.each<[Partial<Expense>, boolean]>([
  [{}, true],
  [{ status: 'paid' }, false],
  [{ kind: 'travel' }, false],
  [{ eInvoice: {} }, false],
  [{ autoSource: 'afa' }, false],
  [{ attachmentUrl: '{OPFS}:receipts/one.jpg' }, false],
])('says of %j whether its receipt is missing', (fields, isMissing) => {
  expect(isMissingReceipt(expense(fields))).toBe(isMissing)
})

// Each row gives the fields of both expenses and whether the second is a double of the first.
it.each<[string, Partial<Expense>, Partial<Expense>, boolean]>([
  ['the same file', { attachmentSha256: 'a' }, { attachmentSha256: 'a' }, true],
  [
    'the same file, whose number may be misread',
    { attachmentSha256: 'a', receiptNumber: 'A-118' },
    { attachmentSha256: 'a', receiptNumber: 'A-119' },
    true,
  ],
  [
    'a file that holds several e-invoices',
    { attachmentSha256: 'a', eInvoice: {}, receiptNumber: 'A-118' },
    { attachmentSha256: 'a', eInvoice: {}, receiptNumber: 'A-119' },
    false,
  ],
  [
    'a number in another spelling',
    { vendor: 'Kranich', receiptNumber: 'R-7' },
    { vendor: 'kranich GmbH', receiptNumber: 'r 7' },
    true,
  ],
  [
    'another number on the same day',
    { vendor: 'K', receiptNumber: '7', amountOriginal: 5 },
    { vendor: 'K', receiptNumber: '8', amountOriginal: 5 },
    false,
  ],
  [
    'the same total on one day, where only one has a number',
    { vendor: 'K', amountOriginal: 5 },
    { vendor: 'K', amountOriginal: 5, receiptNumber: '8' },
    true,
  ],
  ['the same total on one day', { vendor: 'K', amountOriginal: 5 }, { vendor: 'K', amountOriginal: 5 }, true],
  ['nothing but the day', { amountOriginal: 5 }, { amountOriginal: 5 }, false],
  [
    'drafts of one schedule',
    { recurringScheduleId: 's', attachmentSha256: 'a' },
    { recurringScheduleId: 's', attachmentSha256: 'a' },
    false,
  ],
])('finds doubles by %s', (_, one, other, isDouble) => {
  // Both get the same day, so that only the fields of the row can tell them apart.
  const day = { occurredAt: '2026-02-01' }
  const found = findDouble(expense({ ...day, ...one }), [expense({ ...day, ...other, id: 'other' })])
  expect(found?.id).toBe(isDouble ? 'other' : undefined)
})

it('lists what meets all criteria', () => {
  const taxi = expense({ vendor: 'Taxi Möller', tags: ['harbor'], occurredAt: '2026-03-31' })
  const gone = expense({ id: 'gone', deleted: true })
  const find = (filter: Parameters<typeof listExpenses>[1]) => listExpenses([taxi, gone], filter).length
  // The last search spans vendor and tag: the parts between them are missing, so the text reads
  // "taxi möller harbor".
  expect([find({}), find({ includeDeleted: true }), find({ search: 'MÖLLER harbor' })]).toEqual([1, 2, 1])
  // The end date itself is included, and the taxi, which isn't marked as a vendor bill, drops out
  // when 'true' comes as a string.
  expect([
    find({ toDate: '2026-03-31' }),
    find({ toDate: '2026-03-30' }),
    find({ isVendorBill: 'true' }),
  ]).toEqual([1, 0, 0])
})

it('writes a table that no spreadsheet runs', () => {
  // There is no date, so the row starts with a comma and the vendor follows; a bare formula would
  // show as ",=" at the start.
  const text = expensesToCsv([expense({ vendor: '=1+1', amountOriginal: 12.5, taxRate: 7 })], {
    categories: [],
    projects: [],
    locale: 'en',
  })
  const [header, row] = text.split('\r\n')
  expect(header).toBe(
    '\uFEFFdate,vendor,category,project,currency,amountOriginal,amountEur,taxRate,status,kind,description,receiptNumber',
  )
  // The empty place between the amount and the rate is `amountEur`: what is unknown stays blank
  // and isn't written as 0.
  expect(row).toContain(',12.50,,7,Final,manual')
  expect(row).not.toMatch(/^,=/)
})

it('knows occasions that say nothing', () => {
  expect(['Abendessen', 'Prep', 'Hafennacht besprochen'].map(isGenericOccasion)).toEqual([true, true, false])
})

// A rate of 0 is an answer, while a missing one is a question, except for a small business or a
// trip.
it.each<[string, Partial<Expense>, boolean, boolean]>([
  ['a receipt without a rate', {}, false, true],
  ['one without VAT', { taxRate: 0 }, false, false],
  ['one of a small business', {}, true, false],
  ['a trip', { kind: 'travel' }, false, false],
])('asks for the VAT rate of %s', (_, fields, isSmallBusiness, isAsked) => {
  const bought = expense({ amountOriginal: 119, occurredAt: '2026-03-02', ...fields })
  expect(missingForFinal(bought, { isSmallBusiness })).toEqual(isAsked ? ['vat'] : [])
})

// In the mixed receipt the 4.20 at 7 % counts and the 4.00 at 10 % doesn't; the 20 in
// `taxAmountEur` plays no part once there are lines.
it.each<[string, Partial<Expense>, number]>([
  ['German VAT', { taxRate: 19 }, 20],
  ['that of Great Britain and Austria', { taxRate: 20 }, 0],
  ['16 % while that was the rate', { taxRate: 16, occurredAt: '2020-08-01' }, 20],
  ['16 % today', { taxRate: 16 }, 0],
  [
    'the German part of a mixed receipt',
    {
      taxLines: [
        { id: 'a', ratePercent: 7, netAmount: 60, taxAmount: 4.2 },
        { id: 'b', ratePercent: 10, netAmount: 40, taxAmount: 4 },
      ],
    },
    4.2,
  ],
])('gets back %s', (_, fields, tax) => {
  const bought = expense({ amountOriginal: 120, amountEur: 120, taxAmountEur: 20, ...fields })
  // The date comes before the spread, so that the row from 2020 keeps its own.
  expect(inputTaxOf({ occurredAt: '2026-03-02', ...bought })).toBe(tax)
})

// The same rate can count in one country and not in another: 19 brings nothing back in AT, where
// 20 and 13 do.
it.each([
  ['AT', 20, 20],
  ['AT', 13, 20],
  ['AT', 19, 0],
  ['CH', 8.1, 20],
  ['CH', 7, 0],
  // Nobody here knows the rates there.
  ['FR', 5.5, 20],
])('gives a business in %s the VAT of a receipt at %s % back as its own', (country, taxRate, tax) => {
  const bought = expense({ amountEur: 120, taxAmountEur: 20, taxRate, occurredAt: '2026-03-02' })
  expect(inputTaxOf(bought, country)).toBe(tax)
})
