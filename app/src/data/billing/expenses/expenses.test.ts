/*
 * Exercises the expense functions as a screen would chain them: build a draft, apply partial
 * updates, then read the amounts that result. Two kinds of helper meet here. Some take a list of
 * expenses and return a new list or throw, such as updateExpense. Others, such as withTipInTotal
 * or inCategory, return the fields to change, which each test spreads over the expense or passes
 * through updateExpense. Only that second way also brings the euro amounts up to date, so the
 * order of spreads matters throughout.
 */
import { expect, it } from 'vitest'
import { mergeVersions } from '@/data/changes'
import { type Expense, type ExpenseStatus, expenses } from '@/data/records/expenses'
import {
  addExpense,
  buildExpense,
  computeStatusContext,
  inCategory,
  inCurrency,
  onlyRateOf,
  setExpenseStatus,
  softDeleteExpense,
  splitByRates,
  taxedAt,
  taxedBesideTip,
  taxFieldsOf,
  tipBesideTotal,
  updateExpense,
  usualTaxRate,
  withPrintedTaxes,
  withTipInTotal,
  withTipOfTotal,
} from '..'

const me = { currentUid: 'me' }
/**
 * 119 at 19 % splits into 100 net and 19 VAT; many figures below start from this draft.
 */
const taxi = buildExpense({ amountOriginal: 119, taxRate: 19, taxAmountOriginal: 19, vendor: 'Taxi' }, me)
const final: Expense = { ...taxi, status: 'final' }
/**
 * updateExpense returns the whole list, so the single entry is taken out; its type may be
 * undefined, hence the optional chaining below.
 */
const edit = (expense: Expense, updates: Partial<Expense>, context = me) =>
  updateExpense([expense], expense.id, updates, context)[0]

it('computes amounts anew where they changed', () => {
  expect(edit(taxi, { taxRate: 7 })).toMatchObject({ amountNetOriginal: 111.21, taxAmountOriginal: 7.79 })
  // 100 at 19 % holds 15.97 VAT, and half of that rounds to 7.99 euros.
  expect(edit(taxi, { amountOriginal: 100, fxRate: 0.5 })).toMatchObject({
    amountEur: 50,
    taxAmountEur: 7.99,
  })
  // As after an undo: what was reckoned from the total goes with it.
  expect(edit(taxi, { amountOriginal: undefined })).toMatchObject({
    amountEur: undefined,
    amountNetOriginal: undefined,
    taxAmountOriginal: undefined,
  })
  // Net 100 at 19 % and net 100 at 7 % make a total of 226 with 26 VAT.
  const taxLines = [19, 7].map((ratePercent) => ({
    id: `${ratePercent}`,
    ratePercent,
    netAmount: 100,
    taxAmount: ratePercent,
  }))
  const hotel = {
    ...taxi,
    ...taxFieldsOf(226, taxLines),
    amountOriginal: 226,
    amountEur: 226,
    taxAmountEur: 26,
  }
  // Once the lines are gone and no rate replaces them, the old 26 can't be derived from 126, so it
  // is cleared instead of kept.
  expect(edit(hotel, { amountOriginal: 126, taxRate: undefined, taxLines: undefined })).toMatchObject({
    amountEur: 126,
    taxAmountOriginal: undefined,
    taxAmountEur: undefined,
  })
  // The same holds for a VAT amount that stands alone, without rate or lines, when the total
  // changes.
  const stale = { ...taxi, amountOriginal: 226, taxRate: undefined, taxAmountOriginal: 26 }
  expect(edit(stale, { amountOriginal: 126 })?.taxAmountOriginal).toBeUndefined()
  // Without a rate for the new currency, the old euro amount must not survive.
  expect(edit(taxi, { currencyOriginal: 'USD', fxRate: undefined })?.amountEur).toBeUndefined()
  // An expense that never had this amount doesn't gain the field through a new rate alone.
  const { taxAmountOriginal: _, ...plain } = taxi
  expect(edit(plain, { taxRate: 7 })).not.toHaveProperty('taxAmountOriginal')
})

// Each attempt is a function, so that it throws inside the assertion and not while the table is
// built. The locked vendor is refused although the new value equals the old one.
it.each<[string, () => unknown, string]>([
  ['a second of one id', () => addExpense([taxi], taxi), `expense with id ${taxi.id} already exists`],
  ['an unknown one', () => updateExpense([], 'x', {}, me), 'expense x not found'],
  ['a locked field', () => edit(final, { vendor: 'Taxi' }), 'field "vendor" is locked at status "final"'],
  ['somebody else', () => edit(taxi, { description: 'x' }, { currentUid: 'you' }), 'update not allowed'],
  ['another kind', () => edit(taxi, { kind: 'travel' }), 'kind is immutable'],
  ['a skipped step', () => setExpenseStatus([taxi], taxi.id, 'paid', me), '"draft" → "paid" is not allowed'],
  [
    'dollars of a trip',
    () =>
      buildExpense(
        { kind: 'travel', currencyOriginal: 'USD', taxRate: 0, travel: { startAt: 'a', endAt: 'b' } },
        me,
      ),
    "must have currencyOriginal='EUR'",
  ],
])('refuses %s', (_, attempt, reason) => {
  expect(attempt).toThrow(reason)
})

it('keeps what happened to an expense', () => {
  // Locked fields may change in the same update that takes the expense back to draft.
  expect(edit(final, { vendor: 'Bus', status: 'draft' })?.vendor).toBe('Bus')
  // Deleting keeps the entry in the list and its status at final; only the added event carries the
  // mark.
  const [gone] = softDeleteExpense(setExpenseStatus([taxi], taxi.id, 'final', me), taxi.id, me)
  expect(gone?.statusEvents?.map(({ status, deleted }) => [status, deleted])).toEqual([
    ['final', undefined],
    ['final', true],
  ])
})

it('lets the owner of a project review what others paid for it', () => {
  const next = (status: ExpenseStatus, currentUid: string) =>
    computeStatusContext({
      status,
      expenseOwnerUid: 'me',
      linkedProjectId: 'p',
      projectOwnerUid: 'you',
      currentUid,
    }).validNextStatuses.map((allowed) => allowed.status)
  // Whoever handed it in can only take it back, the project's owner can approve or return it, and
  // after approval the former can only record the reimbursement.
  expect([next('submitted', 'me'), next('submitted', 'you'), next('approved', 'me')]).toEqual([
    ['draft'],
    ['approved', 'draft'],
    ['reimbursed'],
  ])
})

it('counts a tip with the meal, without VAT, also after its rate or total was corrected', () => {
  // 71.50 at 19 % holds 11.42 VAT; the tip of 5 is noted but not yet part of the total.
  const meal = { ...taxi, ...edit(taxi, { amountOriginal: 71.5, taxRate: 19 }), bewirtung: { tip: 5 } }
  const apply = (expense: Expense, updates: Partial<Expense> = {}) => ({
    ...expense,
    ...edit(expense, updates),
  })
  const tipped = apply(meal, withTipInTotal(meal))
  expect(tipped).toMatchObject({ amountOriginal: 76.5, amountEur: 76.5, taxAmountEur: 11.42 })
  expect(tipBesideTotal(tipped)).toBe(0)
  // The tip is left out before the rate applies: 76.50 - 5 = 71.50, of which 7 % is 4.68.
  const lowered = apply(tipped, taxedBesideTip(tipped, 76.5, 7))
  expect([lowered.taxAmountEur, onlyRateOf(lowered), tipBesideTotal(lowered)]).toEqual([4.68, 7, 0])
  const without = { ...lowered, bewirtung: {} }
  // The total still holds a tip that is no longer noted, so the difference is negative, and
  // withTipInTotal takes 5 out again.
  expect(tipBesideTotal(without)).toBe(-5)
  expect(apply(without, withTipInTotal(without))).toMatchObject({ amountOriginal: 71.5, taxRate: 7 })
  // Read with the receipt, which prints it.
  const printed = {
    ...meal,
    ...taxFieldsOf(76.5, splitByRates(76.5, [{ ratePercent: 19, taxAmount: 11.42 }])),
  }
  // 11.42 at 19 % accounts for about 71.50 of the 76.50, so the tip counts as already included.
  expect(tipBesideTotal(printed)).toBe(0)
  // Without a tax rate there is no update at all, rather than an empty one.
  expect(withTipInTotal({ ...meal, taxRate: undefined })).toBeUndefined()
})

it('adds what a tip has grown by to the cent, also after the VAT of several rates was corrected', () => {
  const taxes = (lower: number) => [
    { ratePercent: 19, taxAmount: 3.43 },
    { ratePercent: 7, taxAmount: lower },
  ]
  const meal: Expense = { ...taxi, amountOriginal: 71.5, taxRate: undefined, bewirtung: { tip: 5 } }
  const printed = { ...meal, ...withPrintedTaxes(meal, taxes(3.27)) }
  const tipped = { ...printed, ...withTipInTotal(printed) }
  // The total already holds 5 of the tip, so only 3 are added: 76.50 + 3 = 79.50. VAT stays at the
  // corrected 3.43 + 3.28 = 6.71.
  const corrected = { ...tipped, ...withPrintedTaxes(tipped, taxes(3.28)), bewirtung: { tip: 8 } }
  expect(withTipInTotal(corrected)).toMatchObject({ amountOriginal: 79.5, taxAmountOriginal: 6.71 })
})

it('takes no VAT out of a tip that the total held from the start, also where that is typed anew', () => {
  const meal = { ...taxi, ...edit(taxi, { amountOriginal: 76.5, taxRate: 19 }), bewirtung: { tip: 5 } }
  // Taxing all of 76.50 would give 12.21; with the tip set apart, VAT comes from 71.50 and the
  // total stays.
  const tipped = { ...meal, ...edit(meal, withTipOfTotal(meal) ?? {}) }
  expect(tipped).toMatchObject({ amountOriginal: 76.5, taxAmountEur: 11.42 })
  expect(tipBesideTotal(tipped)).toBe(0)
  // Emptying the total keeps the tip's line beside the rate, so the retyped 76.50 is again taxed
  // on 71.50 only.
  const emptied = { ...tipped, amountOriginal: undefined, ...taxedBesideTip(tipped, undefined, 19) }
  expect(taxedBesideTip(emptied, 76.5, onlyRateOf(emptied))).toMatchObject({ taxAmountOriginal: 11.42 })
})

it('keeps the VAT of a receipt that got a single rate on one device and a tip on another', () => {
  const lines = splitByRates(119, [
    { ratePercent: 19, taxAmount: 9.5 },
    { ratePercent: 7, taxAmount: 3.89 },
  ])
  const common = { ...taxi, ...taxFieldsOf(119, lines), amountOriginal: 119, bewirtung: { tip: 5 } }
  // One side replaces both lines by 19 %, the other adds a line for the tip and raises the total
  // to 124.
  const single = { ...common, ...taxedAt(common, 19) }
  const tipped = { ...common, ...withTipInTotal(common) }
  // Both orders must agree, or two devices would end up with different sums. The merged total less
  // the tip is 119, which holds 19 VAT at 19 %.
  for (const [mine, theirs] of [
    [single, tipped],
    [tipped, single],
  ])
    expect(mergeVersions(expenses, { common, mine, theirs }).record).toMatchObject({
      amountOriginal: 124,
      taxAmountOriginal: 19,
      taxAmountEur: 19,
    })
})

it.each([
  ['asks for the VAT of a meal that was taken for office supplies', { taxRate: 19 }, undefined],
  ['keeps what somebody has chosen', { taxRate: 7 }, 7],
  ['keeps what the receipt says', { taxRate: 19, ocrExtractedFields: [{ field: 'taxRate', value: 19 }] }, 19],
])('%s', (_, known, taxRate) => {
  const expense = { ...taxi, ...edit(taxi, { amountOriginal: 71.5 }), ...known }
  // The new category comes first, the previous one second. A rate equal to the previous default
  // counts as a mere suggestion unless the receipt was read with it.
  const updates = inCategory(
    expense,
    { code: '6822', defaultTaxRate: 19 },
    { code: '6815', defaultTaxRate: 19 },
  )
  // An update that names taxRate as undefined clears it here, while one without the key leaves it.
  expect({ ...expense, ...updates }.taxRate).toBe(taxRate)
})

// A rate read below the usual one is kept at confidence 0.85 but not at 0.55; one above the usual
// gives way even at 0.85.
it.each([
  ['states less VAT than is usual', 0, 0.85, 0],
  ['may state less', 7, 0.55, 19],
  ['states more', 19, 0.85, 7],
])('heeds in a new category that a receipt %s', (_, taxRate, confidence, expected) => {
  const ocrExtractedFields = [{ field: 'taxRate', value: taxRate, confidence }]
  const expense = { ...taxi, amountOriginal: 107, taxRate, ocrExtractedFields }
  // Where 0 is expected, the category still has to suggest 19, or keeping the 0 would prove
  // nothing.
  const updates = inCategory(expense, { code: '6805', defaultTaxRate: expected || 19 }, undefined)
  expect({ ...expense, ...updates }.taxRate).toBe(expected)
})

// Category 6822 starts without a rate despite its default of 19, so somebody has to choose.
it.each([
  ['6822', undefined],
  ['6805', 19],
])('begins category %s with the VAT rate %s', (code, rate) => {
  expect(usualTaxRate({}, { code, defaultTaxRate: 19 })).toBe(rate)
})

// The German standard rate becomes the Austrian one. 7 has no single counterpart, as Austria has
// two reduced rates, while 0 and 13 apply there as they are.
it.each([
  [19, 20],
  [7, undefined],
  [0, 0],
  [13, 13],
])('begins a receipt in Austria, whose category says %s %, with %s', (defaultTaxRate, rate) => {
  expect(usualTaxRate({}, { code: '6805', defaultTaxRate }, 'AT')).toBe(rate)
})

// The country's standard rate is suggested only where the currency is its own; otherwise, and in
// the US, which has no VAT, it is 0.
it.each([
  ['GBP', 'GB', 20],
  ['EUR', 'GB', 0],
  ['EUR', 'ES', 21],
  ['GBP', 'DE', 0],
  ['USD', 'US', 0],
])('begins a phone bill in %s of a business in %s with %s % VAT', (currencyOriginal, country, rate) => {
  const category = { code: '6805', defaultTaxRate: 19 }
  expect(usualTaxRate({ currencyOriginal }, category, country)).toBe(rate)
  // The same where somebody chooses the currency, or the category, last.
  const expense = { id: 'e', amountOriginal: 120, currencyOriginal }
  expect(inCategory(expense, category, undefined, country).taxRate).toBe(rate)
  const elsewhere = { ...expense, currencyOriginal: 'USD', taxRate: 0 }
  // An update may leave the rate out, and then the 0 from before still stands.
  expect(inCurrency(elsewhere, currencyOriginal, category, country).taxRate ?? 0).toBe(rate)
})
