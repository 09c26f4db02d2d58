/*
 * Pins down how payments find their invoices and bills, and what becomes of those once money is
 * linked to them. A payment, an invoice and a candidate that fit one another serve as defaults,
 * and tests change the fields they are about. The path runs from single criteria and the score,
 * over `rankCandidates` and `createMatcher`, to `proposeAutoLinks` and `linkOfMatch`, and ends at
 * `withBankPayments` and `withBankCosts`, which work out a record's status and paid sum anew.
 * Money that comes in is positive, money that goes out negative. `atOnce` runs the generators to
 * their end and hands over what they return.
 */
import { expect, it, vi } from 'vitest'
import { outstandingOf } from '@/data/billing'
import { applyMarkPaid } from '@/data/invoices'
import type { BankTransaction } from '@/data/records/bankTransactions'
import type { Expense } from '@/data/records/expenses'
import type { Invoice } from '@/data/records/invoices'
import { atOnce } from '@/shared/utils/inSlices'
import { bankFeeToExpense, isBankFee } from './bankFees'
import { openCandidates, shareOf } from './candidates'
import { isForDamage } from './compensation'
import { nameSimilarity, numberInText } from './criteria'
import { linkOfMatch } from './linkOfMatch'
import { createMatcher, proposeAutoLinks } from './matcher'
import { createBankMatchRuleRecord, findMatchRule } from './matchRules'
import { rankCandidates, rankLinkCandidates } from './rankCandidates'
import { reminderFeesIn } from './reminderFees'
import { defaultMatchWeights, scoreMatch } from './scoreMatch'
import { withBankCosts, withBankPayments } from './settledRecords'
import { skontoOf } from './skonto'
import { suggestTransactionsForExpense } from './suggestLines'

/**
 * Fits `candidate` in amount, currency, number, name and day. Changing one of these defaults
 * shifts the scores in many tests below.
 */
const line = (fields: Partial<BankTransaction> = {}): BankTransaction =>
  ({
    id: 'line',
    amount: 1190,
    currency: 'EUR',
    status: 'unmatched',
    bookingDate: '2026-04-02',
    counterparty: 'Kranich Film',
    purposeText: 'RE-2026-010 vom 12.03.',
    ...fields,
  }) as BankTransaction
/**
 * The id is the number too, so a test that needs a number to be found in a text passes it as `id`.
 */
const invoice = (id: string, fields: Partial<Invoice> = {}): Invoice => ({
  id,
  invoiceNumber: id,
  status: 'sent',
  total: 1190,
  dueDate: '2026-04-02',
  currency: 'EUR',
  customerSnapshot: { name: 'Kranich Film GmbH' },
  ...fields,
})
/**
 * `customerIban` is null, so the score of a perfect payment stays at 0.95 instead of 1.
 */
const candidate = {
  id: 'a',
  number: 'RE-2026-010',
  customerName: 'Kranich Film GmbH',
  total: 1190,
  paidAmount: 0,
  currency: 'EUR',
  dueDate: '2026-04-02',
  customerIban: null,
}

// The scores show what each criterion is worth: 0.4 for the amount, 0.25 for the number, 0.2 for
// the name and 0.1 for the day. So 1186 for 1190 is off by 4, within half a percent (5.95), and
// gets half of 0.4: 0.95 - 0.2 = 0.75. Fifteen of thirty days take half of 0.1, which leaves 0.9.
// Another currency brings all of it down to 0.
it.each([
  ['all but the IBAN', line(), 0.95, 5],
  ['another currency', line({ currency: 'USD' }), 0, 1],
  ['a part payment with number and name', line({ amount: 500 }), 0.55, 5],
  ['what a foreign bank has kept a little of', line({ amount: 1186 }), 0.75, 6],
  ['a name within the text', line({ counterparty: null, purposeText: 'KRANICH FILM GMBH Miete' }), 0.7, 5],
  [
    'a number where the bank has one text for all',
    line({ counterparty: 'RE-2026-010', purposeText: '' }),
    0.75,
    5,
  ],
  ['fifteen days late', line({ bookingDate: '2026-04-17' }), 0.9, 5],
])('scores %s', (_, given, score, reasons) => {
  const result = scoreMatch(given, candidate)
  // Sums of decimal fractions are not exact, so the score is compared by closeness.
  expect(result.score).toBeCloseTo(score, 5)
  expect(result.reasons).toHaveLength(reasons)
})

it('never scores above 1, and heeds the weights of the person', () => {
  // Amount, number, name and day would come to 4 × 0.5 = 2, which has to be cut to 1.
  const heavy = Object.fromEntries(Object.keys(defaultMatchWeights).map((name) => [name, 0.5]))
  expect(scoreMatch(line(), candidate, heavy).score).toBe(1)
  // Weights that are not named count nothing here: with the defaults for number, name and day
  // beside 0.7 the score would be cut at 1.
  expect(scoreMatch(line(), candidate, { amountExact: 0.7 }).score).toBeCloseTo(0.7)
})

// "RE-1" has the single key "RE1", as one digit is too few to stand without its letters. "RE-10"
// and "ARE-1" give other keys and score 0.
it('finds numbers as whole words, however a bank writes them', () => {
  const texts = ['RE-10 x', 'Rechnung RE 1', 're1', 'RE-1/2026', 'ARE-1']
  expect(texts.map((text) => numberInText(text, 'RE-1'))).toEqual([0, 1, 1, 1, 0])
  // A mere "12" has no key at all, or each date in a text would seem to name the document.
  expect(numberInText('am 12. März', '12')).toBe(0)
  // The keys of "RE-2026-010" are "RE2026010", "2026 010" and "2026010". With letters the breaks
  // between digits vanish, so "RE-20 26-010" still fits. Without them they count: "2026-01-0"
  // becomes "2026 01 0", which is none of the three.
  const written = [
    'RE2026010',
    'RE-20 26-010',
    'Rechnung 2026-010',
    'Nr.2026010 v. 12.3.',
    'RE-2026-0101',
    '2026-01-0',
  ]
  expect(written.map((text) => numberInText(text, 'RE-2026-010'))).toEqual([1, 1, 0.8, 0.8, 0, 0])
  // Legal form, accents and spelled-out umlauts are gone before names are compared, so these pairs
  // are equal and not merely similar.
  expect(nameSimilarity('Grünspan Film GmbH', 'GRUENSPAN FILM')).toBe(1)
  expect(nameSimilarity('Lumière SARL', 'LUMIERE')).toBe(1)
  expect(nameSimilarity('Sørensen & Sæther', 'SORENSEN SAETHER')).toBe(1)
  expect(nameSimilarity('Halligkind', 'Fonwerk Mobil')).toBe(0)
})

// "late" stands first in the list but is seven days off: 0.95 - 0.1 × 7/30 is about 0.93, less
// than the 0.95 of "right". The invoice therefore goes to "right", and "late" ends up without a
// link, as the other invoice has its own payment. The links come back in the order of the
// payments, not in that of the scores.
it('links the surest pair first, and none twice', () => {
  const payments = [
    line({ id: 'late', purposeText: 'RE-2026-010', bookingDate: '2026-04-09' }),
    line({ id: 'right' }),
    line({ id: 'other', purposeText: 'RE-2026-011' }),
  ]
  const open = { invoices: [invoice('RE-2026-010'), invoice('RE-2026-011')], expenses: [] }
  const pairs = (threshold?: number) =>
    atOnce(proposeAutoLinks(payments, open, threshold ? { threshold } : {})).links.map((link) => [
      link.tx_id,
      link.entity_id,
    ])
  expect(pairs()).toEqual([
    ['right', 'RE-2026-010'],
    ['other', 'RE-2026-011'],
  ])
  // No pair gets beyond 0.95 without an IBAN, so this threshold lets none through.
  expect(pairs(0.99)).toEqual([])
})

// Each document stands for one rule: a draft takes no money, and neither does its reminder; a
// credit note and a cost take only what goes out. An invoice marked as paid on the day before the
// booking is still offered, since this may be the very money, but one paid in January is not.
it('lets money go where it belongs: costs, credit notes, and invoices that are open', () => {
  const documents = {
    invoices: [
      invoice('open', { mahnungen: [{ id: 'm', stage: 0, totalDemanded: 1230 }] }),
      invoice('draft', { status: 'draft', mahnungen: [{ id: 'n', stage: 0 }] }),
      invoice('credit', { isCreditNote: true, total: -1190 }),
      invoice('paid long ago', { status: 'paid', paidAt: '2026-01-05' }),
      invoice('marked as paid', { status: 'paid', paidAt: '2026-04-01' }),
    ],
    expenses: [{ id: 'cost', status: 'final', amountEur: 1190, vendor: 'Studio Süd' }] as Expense[],
  }
  // Relies on the order of the lists in the result: invoices, expenses, reminders.
  const idsOf = (given: BankTransaction) =>
    Object.values(rankCandidates(given, documents)).map((list: { id: string }[]) => list.map(({ id }) => id))
  expect(idsOf(line())).toEqual([['open', 'marked as paid'], [], ['m']])
  expect(idsOf(line({ amount: -1190 }))).toEqual([['credit'], ['cost'], []])
})

// A document that is settled would fit any payment of the same size, so `createMatcher` files
// refunds by number and not by amount. "Miete" with the same -238 finds nothing.
it('finds the paid invoice whose money goes back, by its number alone', () => {
  const paid = invoice('RE-2026-007', {
    status: 'paid',
    paidAmount: 238,
    total: 238,
    paidAmountUpdatedAt: 'x',
  })
  const { find } = createMatcher({ invoices: [paid], expenses: [] })
  const back = (purposeText: string) => find(line({ amount: -238, purposeText })).map(({ id }) => id)
  expect([back('Rückgabe RE-2026-007'), back('Miete')]).toEqual([['RE-2026-007'], []])
  // No bank payment is linked, yet the invoice must not fall back to open: its money is known from
  // elsewhere.
  expect(withBankPayments(paid, { amount: 0, day: '' }, []).status).toBe('paid') // settled by hand
})

// Of 1000 the bank has shown 400, so marking it as paid notes the other 600 by hand. When the 400
// is unlinked, those 600 have to stay, and the invoice is open again for the rest.
it('opens an invoice again once a payment beside its rest, which somebody has noted, belongs to something else', () => {
  const sent = invoice('a', { total: 1000, status: 'sent' })
  const partly = withBankPayments(sent, { amount: 400, day: '2026-04-01' }, [])
  const settled = applyMarkPaid(partly, { paidAt: '2026-04-03', paymentMethod: 'bank_transfer' })
  // `toBe` asks for the same object: where nothing changes, nothing new may be made.
  expect(withBankPayments(settled, { amount: 400, day: '2026-04-01' }, [])).toBe(settled)
  expect(withBankPayments(settled, { amount: 0, day: '' }, [])).toMatchObject({
    status: 'partially_paid',
    paidAmount: 600,
    manualPayments: [{ amount: 600, paidAt: '2026-04-03' }],
  })
})

// At 0.92 the 1190 dollars are 1094.80 euros. The payment is 6.68 less, more than half a percent
// but within what a rate explains, so the amount counts half: 0.75 with the number, 0.5 without.
// At 0.8 they would be 952 euros, too far off. Without a rate only the number leads to the
// invoice, and the amount adds nothing to its 0.55.
it('finds the invoice in another currency that euros were paid for, once its rate is known', () => {
  const found = (fxRate: number | null, given: Partial<BankTransaction>) =>
    createMatcher({ invoices: [invoice('RE-2026-010', { currency: 'USD', fxRate })], expenses: [] })
      .find(line({ amount: 1088.12, ...given }))
      .map(({ matchScore }) => matchScore)
  const whole = { purposeText: 'Miete' }
  expect([found(0.92, {}), found(0.92, whole), found(0.92, { amount: 500 })]).toEqual([[0.75], [0.5], [0.55]])
  expect([found(0.8, whole), found(null, {}), found(null, whole)]).toEqual([[], [0.55], []])
  expect(found(null, { amount: 1190, currency: 'USD' })).toEqual([0.95])
  // Converted amounts fit by chance too often, so without a number the payer has to share a word
  // with the customer.
  expect(found(0.92, { counterparty: 'Fonwerk', purposeText: 'Miete' })).toEqual([])
})

it('finds the bill in francs for which francs or euros were paid', () => {
  const bill = {
    id: 'bill',
    receiptNumber: 'RE-2026-010',
    vendor: 'Kranich Film',
    occurredAt: '2026-04-02',
    status: 'final',
    currencyOriginal: 'CHF',
    amountOriginal: 100,
    amountEur: 105,
  } as Expense
  // `paidAmount` counts in euros even where the bill is in francs: 42 of 105 leave 63 euros, which
  // are 60 of the 100 francs.
  const shares = (amount: number, currency: string, paidAmount = 0) =>
    atOnce(
      proposeAutoLinks([line({ amount, currency })], { invoices: [], expenses: [{ ...bill, paidAmount }] }),
    ).links.map(({ allocated_amount }) => allocated_amount)
  expect([shares(-100, 'CHF'), shares(-105, 'EUR'), shares(-60, 'CHF', 42)]).toEqual([[100], [105], [60]])
  // The number still leads to the bill, but 105 francs are not the 100 it asks for, and dollars
  // are neither of its currencies, so neither payment is linked.
  expect([shares(-105, 'CHF'), shares(-100, 'USD')]).toEqual([[], []])
  // 107.20 is about two percent above 105 and the text has no number: enough to suggest the bill,
  // too little to link it.
  const byCard = line({ amount: -107.2, purposeText: 'Visa' })
  expect(atOnce(proposeAutoLinks([byCard], { invoices: [], expenses: [bill] })).suggested).toEqual(['line'])
  // The card has its own rate: nothing of its line, and nothing of the bill, stays open.
  const [known] = rankCandidates(line({ amount: -105.7 }), { invoices: [], expenses: [bill] }).expenses
  // A small gap counts as a difference in rate, so the whole payment is taken and nothing stays
  // open. A payment of 60 is plainly a part, and leaves 45.
  expect([105.7, 104.2, 60].map((paid) => known && shareOf(known, paid))).toEqual([
    { share: 105.7, left: 0 },
    { share: 104.2, left: 0 },
    { share: 60, left: 45 },
  ])
})

// 1042.50 is the open 1000 with the fee of 2.50 and the lump sum of 40, but without the interest
// of 10. The 100 in the last row is more than all three together, so no fees are read into it.
it.each([
  [1042.5, 42.5],
  [1000, undefined],
  [1100, undefined],
])('knows what of %s pays the fees of a reminder', (rest, fees) => {
  const letter = { id: 'letter', stage: 1, mahngebuehr: 2.5, verzugspauschale: 40, verzugszinsen: 10 }
  const late = { ...invoice('RE-2026-010'), mahnungen: [letter] } as Invoice
  expect(reminderFeesIn(late, { rest, open: 1000, currency: 'EUR' })?.fees).toBe(fees)
  // A reminder that was withdrawn demands nothing, even where the sum would fit it to the cent.
  const withdrawn = { ...late, mahnungen: [{ ...letter, withdrawn: true }] } as Invoice
  expect(reminderFeesIn(withdrawn, { rest, open: 1000, currency: 'EUR' })).toBeNull()
})

// Of 87.60 euros 43.82 are paid. The other 43.78 come to 499.77 crowns, but a cent of euros is
// worth about 0.11 crowns, so 499.80 and 499.75 may both be the exact rest. Either is taken whole;
// 400 is a true part and leaves 99.77.
it('takes all of a payment for the rest of a bill, which cents of euros tell only nearly', () => {
  const crowns = { currencyOriginal: 'SEK', amountOriginal: 1000, amountEur: 87.6, paidAmount: 43.82 }
  const shares = [499.8, 499.75, 400].map((paid) =>
    rankCandidates(line({ amount: -paid, currency: 'SEK' }), {
      invoices: [],
      expenses: [{ id: 'bill', status: 'partially_paid', ...crowns }],
    }).expenses.map((rest) => shareOf(rest, paid)),
  )
  expect(shares).toEqual([
    [{ share: 499.8, left: 0 }],
    [{ share: 499.75, left: 0 }],
    [{ share: 400, left: 99.77 }],
  ])
})

// The open 1000 dollars are 500 euros at this rate. A payment of 510 is two percent more, which a
// rate explains, so all of it is taken. Of 700 only 500 belong to the invoice, and the other 200
// stay free for something else.
it('takes no more of a payment for the rest of an invoice than its exchange rate explains', () => {
  const dollars = { currency: 'USD', fxRate: 0.5, total: 10_000, paidAmount: 9000 }
  const documents = { invoices: [invoice('a', dollars)], expenses: [] }
  const shares = [510, 700, 300].map((amount) =>
    rankCandidates(line({ amount }), documents).invoices.map((rest) => shareOf(rest, amount)),
  )
  expect(shares).toEqual([[{ share: 510, left: 0 }], [{ share: 500, left: 0 }], [{ share: 300, left: 0 }]])
})

// A blank query keeps the whole list. Of the two with 0.5, the one that has a due date comes
// before the one without.
it('searches documents, the most fitting first', () => {
  const list = [
    { id: 'a', number: 'RE-1', customerName: 'Holm', dueDate: null, matchScore: 0.5 },
    { id: 'b', number: 'RE-2', customerName: 'Nord', dueDate: '2026-02-01', matchScore: 0.5 },
    { id: 'c', number: 'RE-3', customerName: 'Nord', dueDate: '2026-01-01', matchScore: 0.9 },
  ]
  const idsOf = (query: string) => rankLinkCandidates(list, query).map(({ id }) => id)
  expect([idsOf(' '), idsOf('nord'), idsOf('zqxw')]).toEqual([['c', 'b', 'a'], ['c', 'b'], []])
})

// The limit depends on how plainly the text speaks: "Kontoführung" passes at 80 and fails at 101,
// while a bare "Entgelt" passes at 20 and fails at 30. Money that comes in is no fee. "Gebühr"
// alone needs a payee that looks like a bank, for public offices charge one too.
it.each([
  [-80, 'Kontoführung März', true],
  [-101, 'Kontoführung März', false],
  [-20, 'Entgelt', true],
  [-30, 'Entgelt', false],
  [5, 'Kontoführung März', false],
  [-9, 'Buchungsposten-Entgelt', true],
  [-9, 'Abrechnung 31.03.2026 siehe Anlage', true],
  [-9, 'Gebühr', true, 'Volksbank Nord eG'],
  [-9, 'Gebühr', false, 'Einwohnermeldeamt'],
  [-9, 'PARKGEBUEHR MITTE', false],
  [-9, 'Entry fee', false, 'Filmfest Nord'],
])('takes %d for "%s" as a fee of the bank: %s', (amount, purposeText, isFee, counterparty?: string) => {
  expect(isBankFee({ amount, purposeText, counterparty })).toBe(isFee)
})

// "Schaden" or "-entschädigung" as a mere part of a word proves nothing: prevention is the subject
// of a film, and compensation for time or expenses is pay. Taking those for damages would leave
// out their VAT.
it.each([
  ['Schadennummer 4711-27', true],
  ['SCHADEN VOM 13.01.2027 OBJEKTIV', true],
  ['Versicherungsleistung Objektiv', true],
  ['Claim no. 88-12, lens', true],
  ['Rechnung 2027-0004, Imagefilm Schadenprävention', false],
  ['Ausfallentschädigung 13.01.', false],
  ['Drehtag, Aufwandsentschädigung', false],
])('knows by "%s" whether money makes up for a damage: %s', (purposeText, isDamage) => {
  expect(isForDamage({ purposeText })).toBe(isDamage)
})

// The cost is positive although the line is negative. With no text of the bank to show, the
// description falls back to its own word, and a payee of blanks gives no vendor at all.
it('books a fee with its line as receipt', () => {
  const fee = bankFeeToExpense(line({ amount: -4.9, counterparty: ' ', purposeText: null }), {
    currentUid: 'me',
  })
  expect(fee).toMatchObject({
    amountEur: 4.9,
    description: 'Bankgebühr: Bankgebühr',
    sourceTransactionId: 'line',
  })
  expect(fee.vendor).toBeUndefined()
})

// By priority "empty" would come first, but its blank value never holds. "first" then wins over
// "later", which fits as well, and its hyphen and capitals do not matter.
it('follows the first rule whose conditions all hold', () => {
  const rule = (name: string, priority: number, value: string) =>
    createBankMatchRuleRecord({
      name,
      priority,
      action: { type: 'ignore' },
      conditions: [{ field: 'counterparty', operator: 'contains', value }],
    })
  const rules = [rule('later', 200, 'film'), rule('first', 1, 'KRANICH-film'), rule('empty', 0, ' ')]
  expect(findMatchRule(line(), rules)?.name).toBe('first')
  expect(() => createBankMatchRuleRecord({ name: ' ', action: { type: 'ignore' } })).toThrow(
    'name is required',
  )
})

// Two percent of 1190 are 23.80, which leaves 1166.20, and seven days from 28 March end on 4
// April. One day later, a payment of 1100 or another currency means null: that is a part payment
// or something else, not a discount.
it('knows a discount by its day and amount', () => {
  const early = invoice('a', { invoiceDate: '2026-03-28', skonto: { percent: 2, withinDays: 7 } })
  expect(skontoOf(early, line({ amount: 1166.2 }))).toBe(23.8)
  expect(skontoOf(early, line({ amount: 1166.2, bookingDate: '2026-04-05' }))).toBeNull()
  expect(skontoOf(early, line({ amount: 1100 }))).toBeNull()
  expect(skontoOf({ ...early, currency: 'CHF' }, line({ amount: 1166.2 }))).toBeNull()
})

// Ten days from 30 March end on 9 April. Until then 1166.20 is a sum that the invoice allows, so
// it is found by amount; afterwards it is two percent short of 1190, which is not near enough
// without a number.
it.each([
  ['in time', '2026-04-05', ['line']],
  ['too late', '2026-04-20', []],
])(
  'proposes an invoice for what was paid of it early, though no number says so: %s',
  (_, bookingDate, suggested) => {
    const early = invoice('RE-2026-010', {
      invoiceDate: '2026-03-30',
      dueDate: '2026-04-29',
      skonto: { percent: 2, withinDays: 10 },
    })
    const payment = line({ amount: 1166.2, purposeText: 'Danke', bookingDate })
    const found = atOnce(proposeAutoLinks([payment], { invoices: [early], expenses: [] }))
    // Even in time there is no link, only a suggestion: `isSure` refuses what was paid early, as a
    // person has to confirm the discount.
    expect(found).toEqual({ links: [], suggested })
  },
)

// Less two percent the invoices come to 1166.20 and 583.10. Of 1749.30 the full 1190 would leave
// 559.30, which the second cannot explain, while 1166.20 leaves exactly 583.10, so the first has
// its discount too. Of 1773.10 the full 1190 already leaves 583.10, and the first stays whole. For
// 2000 neither way comes out even, so the full amount stands.
it.each([
  ['each less its discount', 1166.2 + 583.1, 1166.2],
  ['both in full', 1190 + 595, 1190],
  ['only the other less its discount', 1190 + 583.1, 1190],
  ['and for something else', 2000, 1190],
])('gives the first of two invoices its part of a payment for both, %s', (_, amount, part) => {
  const terms = { invoiceDate: '2026-03-28', skonto: { percent: 2, withinDays: 7 } }
  const open = [invoice('a', terms), invoice('b', { ...terms, total: 595 })]
  const paid = line({ amount })
  const found = rankCandidates(paid, { invoices: open, expenses: [] }).invoices
  const first = found.find(({ id }) => id === 'a')
  if (!first) throw new Error('The invoice is not found')
  // `found` holds the first invoice as well; `partOf` leaves it out by its id, or it could explain
  // its own rest.
  const { link } = linkOfMatch(
    { ...first, kind: 'invoice' },
    { line: paid, rest: amount, invoice: open[0] },
    found,
  )
  expect([link.allocatedAmount, link.discountApplied ?? 0]).toEqual([part, part === 1190 ? 0 : 23.8])
})

it('links a payment with the discount that its customer has kept', () => {
  const early = invoice('a', { invoiceDate: '2026-03-28', skonto: { percent: 2, withinDays: 7 } })
  const paid = line({ amount: 1166.2 })
  const [found] = rankCandidates(paid, { invoices: [early], expenses: [] }).invoices
  if (!found) throw new Error('The invoice is not found')
  const { link } = linkOfMatch({ ...found, kind: 'invoice' }, { line: paid, rest: 1166.2, invoice: early })
  expect(link).toMatchObject({ allocatedAmount: 1166.2, discountApplied: 23.8, discountKind: 'skonto' })
  // The other half of the payment has settled another invoice.
  const ofTwo = linkOfMatch(
    { ...found, kind: 'invoice' },
    { line: { ...paid, amount: 2332.4 }, rest: 1166.2, invoice: early },
  )
  expect(ofTwo.discount).toBe(23.8)
})

// The clock stands on another day for each device. If the id of the entry came from time or
// chance, the set would hold two, and the history would tell of one payment twice.
it('writes one entry into the history where two devices add up the same payments', () => {
  const entries = ['2026-04-03', '2026-04-04'].map((now) => {
    vi.useFakeTimers({ now: new Date(now) })
    return withBankPayments(invoice('a'), { amount: 1190, day: '2026-04-02' }, []).statusHistory
  })
  expect(new Set(entries.flatMap((history = []) => history.map(({ id }) => id))).size).toBe(1)
})

it('adds up what was paid anew, and leaves what somebody has settled by hand', () => {
  // `amount` is the sum of all bank payments linked so far, not one more payment: 1230 replaces
  // the 500 before it, and 0 takes everything back.
  const pay = (given: Invoice, amount: number) => withBankPayments(given, { amount, day: '2026-04-02' }, [])
  const sent = invoice('a', { statusHistory: [{ id: '1', status: 'overdue', at: '' }], status: 'overdue' })
  const part = pay(sent, 500)
  expect(part).toMatchObject({ status: 'partially_paid', paidAmount: 500 })
  // What goes beyond the total is not counted as paid on the invoice, so 1230 gives 1190.
  const whole = pay(part, 1230) // with the fee of a reminder
  expect(whole).toMatchObject({ status: 'paid', paidAmount: 1190, paidAt: '2026-04-02' })
  expect(pay(whole, 1230)).toBe(whole)
  // With the money gone, the status from before the payment comes back, here "overdue" and not
  // just "sent".
  expect(pay(whole, 0)).toMatchObject({ status: 'overdue', paidAmount: 0, paidAt: null })
  const byHand = invoice('b', {
    status: 'paid',
    paidAt: '2026-04-01',
    statusHistory: [{ id: '1', status: 'paid', at: '', channel: 'manual' }],
  })
  // An invoice settled by hand keeps everything as it is, even if the bank then shows the money.
  expect(pay(byHand, 1190)).toBe(byHand)

  // Heard of in dollars, shown by the bank in euros.
  const manualPayments = [{ id: 'heard', amount: 540, paidAt: '2026-04-01' }]
  // The 540 noted and the 543.48 converted by the bank are the same money seen at two rates. It
  // counts once, with the sum of the bank, rather than as 1083.48.
  const shown = { day: '2026-04-02', amount: 543.48, isConverted: true }
  const once = withBankPayments(invoice('c', { manualPayments }), { ...shown, payments: [shown] }, [])
  expect(once.paidAmount).toBe(543.48)

  const cost: Expense = {
    id: 'c',
    status: 'final',
    amountEur: 100,
    statusEvents: [{ id: '1', status: 'final', at: '' }],
  }
  const paid = withBankCosts(cost, { amount: 100, day: '' })
  expect(paid.status).toBe('paid')
  expect(withBankCosts(paid, { amount: 0, day: '' }).status).toBe('final')
  // A payment does not move a cost on while it is in one of these states, though it covers all of
  // it.
  for (const status of ['draft', 'submitted', 'approved'] as const)
    expect(withBankCosts({ ...cost, status }, { amount: 100, day: '' }).status).toBe(status)
})

// A supplier's bill has no terms to look up here, so the discount comes from the gap alone: 1190 -
// 1166.20 = 23.80, two percent.
it('settles a bill by a payment that is less by its Skonto, noted by hand or by the bank', () => {
  const bill: Expense = { id: 'cost', status: 'final', isVendorBill: true, amountEur: 1190 }
  const payment = line({ amount: -1166.2, counterparty: 'Kranich', purposeText: 'R 4711' })
  const found = (expense: Expense) => {
    const [best] = rankCandidates(payment, openCandidates({ invoices: [], expenses: [expense] })).expenses
    if (!best) throw new Error('The bill is not found')
    return linkOfMatch({ ...best, kind: 'expense' }, { line: payment, rest: 1166.2, invoice: undefined }).link
  }
  expect(found(bill)).toMatchObject({ allocatedAmount: 1166.2, discountApplied: 23.8 })

  const noted: Expense = {
    ...bill,
    status: 'paid',
    manualPayments: [{ id: 'p', amount: 1166.2, discount: 23.8, date: '2026-04-01' }],
  }
  // The note already holds the discount. Applied once more by the link, it would count twice.
  expect(found(noted)).not.toHaveProperty('discountApplied')
  const payments = [{ day: '2026-04-02', amount: 1166.2 }]
  // The payment of 2 April is the money noted on the day before, so it is not added to it. With
  // the noted discount, 1166.20 + 23.80 settle the 1190.
  const shown = withBankCosts(noted, { amount: 1166.2, day: '2026-04-02', payments })
  expect(shown.status).toBe('paid')
  expect(outstandingOf(shown)).toBe(0)
})

// A note and some transfers are the same money where their sums agree, whichever side is split. Of
// 300, 200 and 150 the first two make up the noted 500, so 150 is new: 650. From 300 and 150 no
// sum gives 500, so all of it is new: 950.
it.each([
  ['several transfers as one sum', [1000], [400, 600], 1000],
  ['one transfer in parts', [400, 600], [1000], 1000],
  ['some of several transfers', [500], [300, 200, 150], 650],
  ['another transfer', [500], [300, 150], 950],
])('counts money once that somebody has noted as %s', (_, noted, shown, paidAmount) => {
  const manualPayments = noted.map((amount, index) => ({ id: `${index}`, amount, paidAt: '2026-04-01' }))
  const payments = shown.map((amount) => ({ day: '2026-04-02', amount }))
  const amount = shown.reduce((sum, each) => sum + each, 0)
  const paid = withBankPayments(
    invoice('a', { total: 2000, manualPayments }),
    { day: '', amount, payments },
    [],
  )
  expect(paid).toMatchObject({ status: 'partially_paid', paidAmount })
})

// The amounts are already converted, so 980 for 1000 is a difference in rate and settles all.
// Later money counts from there: 20 back leaves 980, not 960, and the same 20 again makes it
// whole. When all 980 go back nothing is paid, rather than a rest of 20.
it.each([
  ['a little less than all', [980], 'paid', 1000],
  ['a small part of it back', [980, -20], 'partially_paid', 980],
  ['that part once more', [980, -20, 20], 'paid', 1000],
  ['all of it back', [980, -980], 'sent', 0],
  ['what came beyond it back', [1050, -50], 'paid', 1000],
  ['one half', [500], 'partially_paid', 500],
])('has of an invoice in dollars by euros: %s', (_, amounts, status, paidAmount) => {
  const payments = amounts.map((amount, day) => ({ day: `2026-04-0${day + 1}`, amount, isConverted: true }))
  const amount = amounts.reduce((sum, each) => sum + each, 0)
  // The outcome must not depend on the order of the list, as the days tell which came first. With
  // the sign turned, the same has to hold for negative totals.
  for (const given of [payments, payments.toReversed()]) {
    for (const sign of [1, -1]) {
      const signed = given.map((each) => ({ ...each, amount: sign * each.amount }))
      const dollars = invoice('a', { total: sign * 1000, currency: 'USD', fxRate: 0.9 })
      const paid = withBankPayments(
        { ...dollars, paidAmount: 1 },
        { amount: sign * amount, day: '2026-04-03', payments: signed },
        [],
      )
      // Adding 0 turns the -0 of `-1 * 0` into 0, which the comparison holds to be another value.
      expect(paid).toMatchObject({ status, paidAmount: sign * paidAmount + 0 })
    }
  }
})

it('suggests payments for suppliers’ e-invoices alone, the best first', () => {
  const bill: Expense = {
    id: 'bill',
    vendor: 'Kranich Film GmbH',
    receiptNumber: 'RE-2026-010',
    amountEur: 1190,
    occurredAt: '2026-03-12',
    eInvoice: { dueDate: '2026-04-02' },
  }
  // "near" lacks the number and so ranks behind "best", though it comes first. The others drop
  // out: one is linked already, one is money that came in, one fits in nothing.
  const lines = [
    line({ id: 'near', amount: -1190, purposeText: '' }),
    line({ id: 'best', amount: -1190 }),
    line({ id: 'linked', amount: -1190 }),
    line({ id: 'income' }),
    line({ id: 'other', amount: -20, counterparty: 'Taxi', purposeText: '' }),
  ]
  const suggest = (expense: Expense) =>
    suggestTransactionsForExpense(expense, lines, { linkedTxIds: new Set(['linked']) }).map(
      ({ transactionId }) => transactionId,
    )
  expect(suggest(bill)).toEqual(['best', 'near'])
  expect(suggest({ ...bill, eInvoice: undefined } as Expense)).toEqual([])
  // The share is in the currency of the payment: 1300 dollars, not the 1190 euros at which the
  // bill is booked.
  const dollars = { currencyOriginal: 'USD', amountOriginal: 1300 }
  expect(
    suggestTransactionsForExpense({ ...bill, ...dollars }, [line({ amount: -1300, currency: 'USD' })]),
  ).toMatchObject([{ share: 1300 }])
})
