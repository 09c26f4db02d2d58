/*
 * Checks which events the tax books give for invoices, credit notes, cancellations, bank payments
 * and costs. Small builders make records with defaults, books puts them together, and the readers
 * turn them into events by day of payment or for the VAT return. Mostly byDay then adds these up
 * to one pair of net and VAT per day, so the expected numbers can be followed by hand. The usual
 * invoice is 1,100 net and 197 VAT, 1,297 in all; the usual cost is 100 and 19.
 */
import { roundMoney } from '@common/money'
import { expect, it } from 'vitest'
import { earlyPaymentOf } from '@/data/banking'
import { applyPayment, openAmountOf, openAmountsOf } from '@/data/invoices'
import type { BankTransactionLink } from '@/data/records/bankTransactionLinks'
import type { BankTransaction } from '@/data/records/bankTransactions'
import type { CashBookEntry } from '@/data/records/cashBookEntries'
import type { Expense } from '@/data/records/expenses'
import type { Invoice } from '@/data/records/invoices'
import { readCashEvents, readMoneyMoved, readVatEvents, type TaxBooks } from '.'

/**
 * The id comes from the rate, so two lines of one invoice need different rates to have different
 * ids.
 */
const line = (unitPrice: number, taxRate: number) => ({ id: `${taxRate}`, quantity: 1, unitPrice, taxRate })
const invoice = (id: string, fields: Partial<Invoice> = {}): Invoice => ({
  id,
  status: 'sent',
  invoiceDate: '2026-01-10',
  lineItems: [line(1000, 19), line(100, 7)],
  total: 1297,
  ...fields,
})
const cost = (id: string, fields: Partial<Expense> = {}): Expense => ({
  id,
  status: 'final',
  occurredAt: '2026-01-20',
  amountEur: 119,
  taxAmountEur: 19,
  taxRate: 19,
  ...fields,
})
/**
 * The amount has the sign of the account: below 0 money leaves it. A link keeps its
 * allocatedAmount above 0 in both directions.
 */
const bank = (id: string, bookingDate: string, amount: number) =>
  ({ id, bookingDate, amount }) as BankTransaction
const link = (transactionId: string, entityId: string, allocatedAmount: number, more = {}) =>
  ({
    id: transactionId,
    transactionId,
    entityId,
    allocatedAmount,
    discountApplied: 0,
    entityType: 'invoice',
    ...more,
  }) as BankTransactionLink

/**
 * Without a word on taxation, sales count for VAT on the day of the invoice; 'ist' moves them to
 * the day of payment.
 */
const books = (fields: Partial<TaxBooks>): TaxBooks => ({
  invoices: [],
  expenses: [],
  expenseCategories: [],
  taxation: 'soll',
  ...fields,
})
/** Net and VAT of each day, with income above and costs below 0. */
const byDay = (events: ReturnType<typeof readCashEvents>) => {
  const days: Record<string, [number, number]> = {}
  for (const { day, type, net, vat } of events) {
    const sign = type === 'cost' ? -1 : 1
    const [nets, vats] = days[day] ?? [0, 0]
    // Rounded after each addition, so that sums of cents compare exactly with the expected
    // numbers.
    days[day] = [roundMoney(nets + sign * net), roundMoney(vats + sign * vat)]
  }
  return days
}

it('counts an invoice when it was written, or with each payment, to the cent', () => {
  // 400 and 880 paid and 17 kept settle the 1,297. Each amount is split like the whole invoice:
  // 400 × 1100 / 1297 is 339.24 net, and the three nets add up to 1,100 again.
  const paid = books({
    invoices: [invoice('a', { status: 'paid', paidAt: '2026-04-02' })],
    bankTransactions: [bank('1', '2026-02-01', 400), bank('2', '2026-04-01', 880)],
    bankTransactionLinks: [
      link('1', 'a', 400),
      link('2', 'a', 880, { discountApplied: 17, discountKind: 'skonto' }),
    ],
  })
  const all = byDay(readCashEvents(paid))
  expect(all).toEqual({ '2026-02-01': [339.24, 60.76], '2026-04-01': [746.34, 133.66] })
  expect(byDay(readVatEvents({ ...paid, taxation: 'ist' }))).toEqual(all)
  // Here the whole invoice counts on its own day, so the payments add nothing. Only the 17 that
  // never came are taken back, as 14.42 net and 2.58 VAT.
  expect(byDay(readVatEvents(paid))).toEqual({ '2026-01-10': [1100, 197], '2026-04-01': [-14.42, -2.58] })
})

it.each([
  ['alone', {}],
  [
    'and the bank shows it later',
    { bankTransactions: [bank('1', '2026-01-14', 1271.06)], bankTransactionLinks: [link('1', 'a', 1271.06)] },
  ],
])('takes only what came where somebody notes a payment with discount, %s', (_, shown) => {
  const sent = invoice('a', { skonto: { percent: 2, withinDays: 7 } })
  // 2 percent of 1,297 is 25.94. Seven days from 10 January end on the 17th, so the 14th is in
  // time and the 18th below is too late.
  const early = earlyPaymentOf(sent, '2026-01-14')
  expect(early).toEqual({ amount: 1271.06, discount: 25.94 })
  expect(earlyPaymentOf(sent, '2026-01-18')).toBeNull()
  const paid = applyPayment(sent, { paidAt: '2026-01-14', paymentMethod: 'bank_transfer', ...early })
  // With the status put back to sent, the 0 has to come from the noted payment and its discount,
  // not from the invoice being marked as paid.
  expect([paid.status, openAmountOf({ ...paid, status: 'sent' })]).toEqual(['paid', 0])
  const noted = books({ invoices: [paid], ...shown })
  // Both cases expect the same: a bank transaction for the noted payment must not count as a
  // second one. What came is 98 percent of 1,100 and of 197.
  expect(byDay(readCashEvents(noted))).toEqual({ '2026-01-14': [1078, 193.06] })
  expect(byDay(readVatEvents(noted))['2026-01-14']).toEqual([-22, -3.94])
})

it('gives back the VAT of the Skonto that one has kept of a bill, on the day of its payment', () => {
  const manualPayments = [{ id: 'p', amount: 116.62, discount: 2.38, date: '2026-01-25' }]
  const paid = books({ expenses: [cost('a', { isVendorBill: true, status: 'paid', manualPayments })] })
  expect(byDay(readCashEvents(paid))).toEqual({ '2026-01-25': [-98, -18.62] })
  // byDay counts costs below 0, so a discount, which is a negative cost, shows up above 0: 2
  // percent of 100 and of 19.
  expect(byDay(readVatEvents(paid))).toEqual({ '2026-01-20': [-100, -19], '2026-01-25': [2, 0.38] })
})

it('reckons a discount from what a credit note has left of the invoice', () => {
  const sent = invoice('a', { status: 'sent', skonto: { percent: 2, withinDays: 7 } })
  const note = invoice('n', {
    status: 'sent',
    isCreditNote: true,
    creditsInvoiceId: 'a',
    invoiceDate: '2026-01-12',
    subtotal: -100,
    total: -119,
    lineItems: [line(-100, 19)],
  })
  // The credit note leaves 1,297 - 119 = 1,178, and 2 percent of that are 23.56. Without the third
  // argument the discount would be reckoned from the full 1,297.
  const early = earlyPaymentOf(sent, '2026-01-14', openAmountOf(sent, [note]))
  expect(early).toEqual({ amount: 1154.44, discount: 23.56 })
  const paid = applyPayment(sent, { paidAt: '2026-01-14', paymentMethod: 'bank_transfer', ...early }, [note])
  expect([paid.status, openAmountOf({ ...paid, status: 'sent' }, [note])]).toEqual(['paid', 0])
  const noted = books({ invoices: [paid, note] })
  const received = Object.values(byDay(readCashEvents(noted))).flat()
  expect(received.reduce((sum, amount) => sum + amount, 0)).toBeCloseTo(1154.44, 2)
})

it.each([
  [1000, 190, 19],
  [1000, 81, 8.1],
  [250.5, 13.78, 5.5],
  [12.47, 2.49, 20],
])('knows the rate of an imported invoice without lines by its VAT: %s and %s', (net, taxAmount, rate) => {
  // Only total and tax are there to go by. For 12.47 and 2.49 the implied rate is 19.97, too far
  // from 19 to be taken for it, and 20 percent gives 2.49 to the cent. For 81 of 1,000 the rounded
  // 8 would give 80, so the known rate 8.1 is found instead.
  const imported = invoice('a', { lineItems: [], total: roundMoney(net + taxAmount), taxAmount })
  expect(readVatEvents(books({ invoices: [imported] }))).toMatchObject([{ rate, net, vat: taxAmount }])
})

it('takes a cancelled invoice back in the year of its cancellation', () => {
  const cancelled = (paidAt?: string) =>
    books({
      invoices: [
        invoice('a', { status: 'cancelled', invoiceDate: '2025-12-20', ...(paidAt && { paidAt }) }),
        invoice('b', {
          isStorno: true,
          cancelsInvoiceId: 'a',
          invoiceDate: '2026-01-05',
          total: -1297,
          lineItems: [line(-1000, 19), line(-100, 7)],
        }),
      ],
    })
  expect(byDay(readVatEvents(cancelled()))).toEqual({
    '2025-12-20': [1100, 197],
    '2026-01-05': [-1100, -197],
  })
  // Nobody had paid, so the cancellation has nothing to give back and moves no money either.
  expect(readCashEvents(cancelled())).toEqual([])
  // A cancelled invoice with a day of payment counts as paid in full on that day, and the
  // cancellation owes the same sum back on its own day.
  expect(byDay(readCashEvents(cancelled('2025-12-30')))).toEqual({
    '2025-12-30': [1100, 197],
    '2026-01-05': [-1100, -197],
  })
})

it.each([
  ['some days later', '2026-02-01'],
  ['on the same day', '2026-02-10'],
])('counts all that a customer has paid of an invoice that was mostly credited %s', (_, paidAt) => {
  const part = { id: 'p', amount: 800, paidAt }
  const partly = invoice('a', { status: 'partially_paid', paidAmount: 800, manualPayments: [part] })
  const note = { isCreditNote: true, creditsInvoiceId: 'a', invoiceDate: '2026-02-10' }
  // This takes back the whole line at 19 percent and leaves 107 of the invoice.
  const credit = invoice('c', { ...note, lineItems: [line(-1000, 19)], total: -1190 })
  const received = readCashEvents(books({ invoices: [partly, credit] }))
  // 107 of the 800 settle what is left, and 693 go to the credited lines. They stay income until
  // they are paid back, even where payment and credit note share a day.
  expect(received.reduce((sum, { net, vat }) => sum + net + vat, 0)).toBeCloseTo(800, 2)
  // The invoice has nothing open, and the credit note owes the customer the 693 that were paid too
  // much.
  expect(openAmountsOf([partly, credit])).toEqual(
    new Map([
      ['a', 0],
      ['c', -693],
    ]),
  )
})

it('counts what went back of an invoice that somebody has marked as paid', () => {
  // The parts are read from the lines, so this invoice is worth 100 although its total field still
  // says 1,297. The bank's minus makes the linked 30 a payment back.
  const refunded = books({
    invoices: [invoice('a', { status: 'paid', paidAt: '2026-03-01', lineItems: [line(100, 0)] })],
    bankTransactions: [bank('1', '2026-03-20', -30)],
    bankTransactionLinks: [link('1', 'a', 30)],
  })
  expect(byDay(readCashEvents(refunded))).toEqual({ '2026-03-01': [100, 0], '2026-03-20': [-30, 0] })
})

it('counts what a reminder brought beyond its invoice as fees without VAT', () => {
  const events = readCashEvents(
    books({
      invoices: [invoice('a', { status: 'paid', paidAt: '2026-03-01' })],
      bankTransactions: [bank('1', '2026-03-01', 1337)],
      bankTransactionLinks: [link('1', 'a', 1337, { entityType: 'mahnung' })],
    }),
  )
  // The invoice takes 1,297 of the 1,337, and the 40 beyond it become an event of their own at
  // rate 0.
  expect(events.filter(({ isFee }) => isFee)).toMatchObject([{ net: 40, vat: 0 }])
  expect(byDay(events)).toEqual({ '2026-03-01': [1140, 197] })
})

it('counts fees that somebody entered by hand once, and takes them back without VAT', () => {
  const paid = { status: 'paid', paidAt: '2026-03-01', paidFees: 40 } as const
  const read = (more: Partial<TaxBooks>) =>
    byDay(readCashEvents(books({ invoices: [invoice('a', paid)], ...more })))
  // Without a bank transaction, the invoice and its fees count on paidAt: 1,100 + 40 net.
  expect(read({})).toEqual({ '2026-03-01': [1140, 197] })
  const shown = {
    bankTransactions: [bank('1', '2026-02-27', 1337)],
    bankTransactionLinks: [link('1', 'a', 1337)],
  }
  // The bank's 1,337 cover invoice and fees, so nothing is left to count on paidAt.
  expect(read(shown)).toEqual({ '2026-02-27': [1140, 197] })
  const credit = { isCreditNote: true, creditsInvoiceId: 'a', lineItems: [line(-1000, 19)] }
  // The credit note leaves 107, and with the fees 147 were paid. The fees have to be set aside
  // first: measured against the full 1,297, all 147 would pass for payment of the invoice, and 40
  // of them would carry VAT of the credited line.
  expect(read({ invoices: [invoice('a', paid), invoice('c', credit)] })).toEqual({ '2026-03-01': [140, 7] })
  const cancellation = invoice('b', {
    isStorno: true,
    cancelsInvoiceId: 'a',
    invoiceDate: '2026-04-05',
    total: -1297,
    lineItems: [line(-1000, 19), line(-100, 7)],
  })
  // The cancellation owes back the 1,337 that were received. 1,297 reverse its own lines, and the
  // 40 beyond them go back at rate 0.
  expect(read({ invoices: [invoice('a', { ...paid, status: 'cancelled' }), cancellation] })).toEqual({
    '2026-03-01': [1140, 197],
    '2026-04-05': [-1140, -197],
  })
})

it('takes back no VAT where an invoice was paid twice, and the second payment went back', () => {
  const twice = books({
    invoices: [invoice('a', { status: 'paid', paidAt: '2026-03-20' })],
    bankTransactions: [
      bank('1', '2026-03-01', 1297),
      bank('2', '2026-03-02', 1297),
      bank('3', '2026-03-20', -1297),
    ],
    bankTransactionLinks: ['1', '2', '3'].map((id) => link(id, 'a', 1297)),
  })
  // The first payment uses up the invoice, so the second lies wholly beyond it and has no VAT.
  // Money that goes back is taken from that surplus first, so the VAT of the first payment stays.
  expect(byDay(readCashEvents(twice))).toEqual({
    '2026-03-01': [1100, 197],
    '2026-03-02': [1297, 0],
    '2026-03-20': [-1297, 0],
  })
})

it('counts the credited lines too where a customer paid them all the same, and once they go back', () => {
  const credit = { isCreditNote: true, creditsInvoiceId: 'a', lineItems: [line(-1000, 19)], total: -1190 }
  const overpaid = books({
    invoices: [invoice('a', { status: 'paid', paidAt: '2026-03-01' }), invoice('c', credit)],
    bankTransactions: [bank('1', '2026-03-01', 1297), bank('2', '2026-03-20', -1190)],
    bankTransactionLinks: [link('1', 'a', 1297), link('2', 'c', 1190)],
  })
  // Of the 1,297, 107 pay what is left and 1,190 the credited line, which brings in its VAT as
  // well. The refund is linked to the credit note and takes back just that line.
  expect(byDay(readCashEvents(overpaid))).toEqual({
    '2026-03-01': [1100, 197],
    '2026-03-20': [-1000, -190],
  })
})

it('counts money once that paid a credited invoice first, and then the one in its place', () => {
  const settled = {
    creditSettlement: { kind: 'refund' as const, settledAt: '2026-01-12' },
    paidAmount: -1297,
  }
  const credit = {
    isCreditNote: true,
    creditsInvoiceId: 'a',
    status: 'paid' as const,
    paidAt: '2026-01-12',
    total: -1297,
    lineItems: [line(-1000, 19), line(-100, 7)],
  }
  const invoices = [
    invoice('a'),
    invoice('c', { ...credit, ...settled }),
    invoice('b', { status: 'paid', paidAt: '2026-01-11' }),
  ]
  const moved = books({
    invoices,
    bankTransactions: [bank('1', '2026-01-11', 1297)],
    bankTransactionLinks: [link('1', 'b', 1297)],
  })
  // The credit note undoes its whole invoice, so neither of them moves money although a refund is
  // noted. Only the bank's payment for the new invoice counts.
  expect(byDay(readCashEvents(moved))).toEqual({ '2026-01-11': [1100, 197] })
  // Math.abs turns -0 into 0, which toEqual would otherwise tell apart.
  expect([...openAmountsOf(invoices).values()].map(Math.abs)).toEqual([0, 0, 0])
})

it('takes back no VAT of a down payment that was credited before anybody paid it', () => {
  const credited = books({
    invoices: [
      invoice('a', { isAbschlag: true }),
      invoice('b', {
        isCreditNote: true,
        creditsInvoiceId: 'a',
        total: -1190,
        lineItems: [line(-1000, 19)],
        creditSettlement: { kind: 'offset', settledAt: '2026-01-12' },
      }),
    ],
  })
  // Down payments and their credit notes count only with money. None came in, and the offset pays
  // none out, so there is no event on either side.
  expect(readVatEvents(credited)).toEqual([])
})

it('turns other currencies into euros, and counts nothing before their rate is known', () => {
  const dollars = { currency: 'USD', lineItems: [line(1000, 19)], total: 1190 }
  const paidWith = (amount: number, currency: string) => ({
    bankTransactions: [{ ...bank('1', '2026-02-01', amount), currency }],
    bankTransactionLinks: [link('1', 'a', amount)],
  })
  // Gives the VAT events first and the cash events second, each by day. A missing rate leaves
  // fxRate out of the invoice altogether.
  const read = (fxRate?: number, more: Partial<TaxBooks> = {}, fields: Partial<Invoice> = {}) => {
    const given = books({
      invoices: [invoice('a', { ...dollars, ...fields, ...(fxRate && { fxRate }) })],
      ...more,
    })
    return [readVatEvents(given), readCashEvents(given)].map(byDay)
  }
  expect(read()).toEqual([{}, {}])
  const owed = { '2026-01-10': [500, 95] }
  expect(read(0.5, paidWith(1190, 'USD'))).toEqual([owed, { '2026-02-01': [500, 95] }])
  // At 0.5 euros to the dollar, 595 euros pay the same 1,190 dollars as the payment above.
  expect(read(0.5, paidWith(595, 'EUR'))).toEqual([owed, { '2026-02-01': [500, 95] }])
  // The rate has moved: what didn't come is no income, and what came beyond it has no VAT.
  const settled = { status: 'paid', paidAt: '2026-02-01' } as const
  const paid = (amount: number) => read(0.5, paidWith(amount, 'EUR'), settled)[1]
  // 583.10 are 98 percent of 595, so net and VAT shrink alike. Of 600, the 5 beyond 595 are added
  // to the net alone.
  expect([paid(583.1), paid(600)]).toEqual([{ '2026-02-01': [490, 93.1] }, { '2026-02-01': [505, 95] }])
  // Nobody knows what francs are worth in dollars: whoever said that it is paid is right.
  expect(read(0.5, paidWith(583.1, 'CHF'), settled)[1]).toEqual({ '2026-02-01': [500, 95] })
})

it('counts what the bank took for a receipt in francs, and the VAT of things that are bought to stay', () => {
  const francs = { currencyOriginal: 'CHF', amountOriginal: 100, amountEur: 105, taxAmountEur: 0, taxRate: 0 }
  const taken = (amount: number) =>
    readCashEvents(
      books({
        expenses: [cost('hotel', francs)],
        bankTransactions: [{ ...bank('card', '2026-01-22', -amount), currency: 'EUR' }],
        bankTransactionLinks: [link('card', 'hotel', amount, { entityType: 'expense' })],
      }),
    ).map(({ day, net }) => [day, net])
  // The bank's amount replaces the 105 of the receipt, whether it is higher or lower: at 104.20 no
  // rest of 0.80 is counted as paid by other means.
  expect([taken(105.7), taken(104.2)]).toEqual([[['2026-01-22', 105.7]], [['2026-01-22', 104.2]]])
  const bought = books({
    expenses: [cost('cage', { categoryId: 'small' }), cost('fire', { categoryId: 'insurance' })],
    cashBookEntries: [
      {
        id: 'till',
        type: 'expense',
        sourceType: 'native',
        direction: 'out',
        amountGross: 119,
        vatAmount: 19,
        vatRate: 19,
        entryDate: '2026-01-20',
        categoryId: 'small',
      } as CashBookEntry,
    ],
    expenseCategories: [
      { id: 'small', code: '0670', ustvaKey: null },
      { id: 'insurance', code: '6400', ustvaKey: null },
    ],
  })
  // All three have a category without a key. Those in 0670 still get their VAT back under 66, from
  // a receipt as from the cash book, while the insurance keeps its 19 in the cost.
  expect(readVatEvents(bought)).toMatchObject([
    { net: 100, vat: 19, ustvaKey: '66' },
    { net: 119, vat: 0 },
    { net: 100, vat: 19, ustvaKey: '66' },
  ])
})

it('takes Austrian VAT off the costs of a business there, and leaves German VAT in them', () => {
  const expenses = [
    cost('studio', { amountEur: 120, taxAmountEur: 20, taxRate: 20 }),
    cost('munich', { occurredAt: '2026-01-21' }),
  ]
  // The 20 at the Austrian rate are deducted, and the 19 of the German receipt stay part of its
  // cost.
  expect(byDay(readVatEvents(books({ expenses, country: 'AT' })))).toEqual({
    '2026-01-20': [-100, -20],
    '2026-01-21': [-119, 0],
  })
})

it('knows which costs are paid, declared, deducted and depreciated', () => {
  const expenses = [
    cost('receipt'),
    cost('bill', { isVendorBill: true }),
    cost('camera', { linkedOwnedGearId: 'gear' }),
    cost('abroad', { categoryId: 'eu', amountEur: 100, taxAmountEur: 0, taxRate: 0 }),
    cost('draft', { status: 'draft' }),
  ]
  const given = books({ expenses, expenseCategories: [{ id: 'eu', ustvaKey: '46+67' }] })
  // The bill is missing since nobody has noted a payment for it; a receipt counts as paid on its
  // own day.
  expect(readCashEvents(given).map(({ source }) => source.id)).toEqual(['receipt', 'camera', 'abroad'])
  // The bill does count here, because input VAT follows the receipt and not the payment. For the
  // cost from abroad, 19 percent of its 100 are owed although no VAT was paid.
  expect(readVatEvents(given)).toMatchObject([
    { net: 100, vat: 19, ustvaKey: '66' },
    { net: 100, vat: 19 },
    { net: 100, vat: 19, isInvestment: true },
    { net: 100, vat: 0, owedVat: 19, ustvaKey: '46+67' },
  ])
  // A small business deducts nothing, so the 19 go into the cost. The VAT that it owes itself for
  // the cost from abroad stays. The empty objects only hold the places of bill and camera.
  expect(readVatEvents({ ...given, isSmallBusiness: true })).toMatchObject([
    { net: 119, vat: 0 },
    {},
    {},
    { net: 100, owedVat: 19 },
  ])
})

it('takes a discount off what a credit note has left, not off the lines that it took back', () => {
  const credit: Invoice = {
    id: 'credit',
    status: 'finalized',
    isCreditNote: true,
    creditsInvoiceId: 'a',
    invoiceDate: '2026-01-12',
    lineItems: [line(-1000, 19)],
    total: -1190,
  }
  // 107 are left, all at 7 percent. 2 percent of that are 2.14, which is 2 net and 0.14 VAT.
  const manualPayments = [{ id: 'p', amount: 104.86, discount: 2.14, paidAt: '2026-01-20' }]
  const settled = books({
    invoices: [invoice('a', { status: 'paid', paidAt: '2026-01-20', manualPayments }), credit],
  })
  // Invoice and credit note have events on their own days too, which toMatchObject lets pass.
  expect(byDay(readVatEvents(settled))).toMatchObject({ '2026-01-20': [-2, -0.14] })
})

it('takes the cash of a cancelled invoice out of the till again', () => {
  // A payment with a registerId went through a till; the minus on the second one takes the cash
  // out again.
  const cash = (amount: number, paidAt: string) => [{ id: paidAt, amount, paidAt, registerId: 'till' }]
  const cancelled = invoice('a', { status: 'cancelled', paidAt: '2026-01-20', cancelledByInvoiceId: 'b' })
  const reversal = invoice('b', {
    isStorno: true,
    cancelsInvoiceId: 'a',
    invoiceDate: '2026-01-25',
    total: -1297,
  })
  const moved = readMoneyMoved(
    books({
      invoices: [
        { ...cancelled, manualPayments: cash(1297, '2026-01-20') },
        { ...reversal, manualPayments: cash(-1297, '2026-01-25') },
      ],
    }),
  )
  expect(moved).toMatchObject([
    { amount: 1297, isCash: true },
    { amount: -1297, isCash: true },
  ])
})
