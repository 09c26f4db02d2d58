/*
 * Tests the rules for credit notes, from choosing lines to the amounts that stay open on an
 * invoice and its notes. The first tests share one invoice and the helper `credit`, which asks
 * what is left, picks from that and builds a finalized note. Later ones write small sales and
 * notes by hand, so that the expected balances can be worked out in one's head. Amounts of credit
 * notes are negative throughout, and a negative open amount is money owed to the customer.
 */
import { expect, it } from 'vitest'
import type { Invoice } from '@/data/records/invoices'
import * as rules from '.'

const line = (id: string, quantity: number, unitPrice: number) => ({
  id,
  quantity,
  unitPrice,
  taxRate: 19,
  description: id,
  unit: 'day',
})
/**
 * Half a cent in the price, three pieces and a discount across both lines make the parts awkward
 * to round.
 */
const invoice = rules.withTotals<Invoice>({
  id: 'i',
  status: 'sent',
  invoiceNumber: 'RE-2026-0001',
  lineItems: [line('a', 3, 33.335), line('b', 1, 100)],
  globalDiscount: { type: 'absolute', value: 10 },
})
const credit = (others: readonly Invoice[], quantities: Record<string, number>): Invoice => {
  const left = rules.creditableLines(invoice, others)
  const lines = rules.creditLines(left, new Map(Object.entries(quantities)))
  // The status matters to exceedsInvoice, which passes over the drafts of others.
  return { ...rules.buildCreditNote(invoice, lines, '2026-03-01'), status: 'finalized' }
}

it('gives back all of an invoice in parts, to the cent and never more', () => {
  const notes: Invoice[] = []
  // The last part asks for five pieces where one is left: it is cut down to that one and takes the
  // remaining cents along.
  const parts: Record<string, number>[] = [{ a: 1 }, { a: 1, b: 1 }, { a: 5 }]
  for (const part of parts) notes.push(credit(notes, part))
  const net = notes.reduce((sum, { subtotal = 0 }) => sum + subtotal, 0)
  expect(net).toBeCloseTo(-(invoice.subtotal ?? 0), 9)
  // With everything credited, a further request yields no lines instead of an error.
  expect(credit(notes, { a: 1, b: 1 }).lineItems).toEqual([])
  const whole = credit([], { a: 3, b: 1 })
  expect([whole.total, whole.isCreditNote, whole.creditsInvoiceId]).toEqual([
    -(invoice.total ?? 0),
    true,
    'i',
  ])
})

it('takes a sum back as one piece, and leaves the rest of its line', () => {
  const flat = rules.withTotals<Invoice>({ ...invoice, lineItems: [line('a', 1, 400)], globalDiscount: null })
  const creditSum = (others: readonly Invoice[], sum: number): Invoice => {
    const lines = rules.creditLines(rules.creditableLines(flat, others), new Map([['a', { sum }]]))
    return { ...rules.buildCreditNote(flat, lines, '2026-03-01'), status: 'finalized' }
  }
  const first = creditSum([], 100)
  // 100 is less than the 400 of the line, so it becomes one flat piece at that price, not a
  // quarter of a day.
  expect(first.lineItems).toMatchObject([{ quantity: 1, unit: 'flat', unitPrice: -100, lineNet: -100 }])
  expect(rules.creditedOf(first).get('a')).toEqual({ sum: 100 })
  // 100 of 400 uses up a quarter of the one day, which leaves 0.75 and 300.
  expect(rules.creditableLines(flat, [first])).toMatchObject([{ quantity: 0.75, net: 300 }])
  // 999 is capped at the 300 that are left. As a sum was taken before, the rest goes back as one
  // piece too, not as 0.75 days.
  const rest = creditSum([first], 999)
  expect(rest.lineItems).toMatchObject([{ quantity: 1, unitPrice: -300 }])
  expect(rules.creditableLines(flat, [first, rest])).toMatchObject([{ quantity: 0, net: 0 }])
  // The note under test is left out by its id, so its 300 are compared with the 300 that the first
  // one left; the 350 below are too many.
  expect(rules.exceedsInvoice(rest, flat, [first, rest])).toBe(false)
  expect(rules.exceedsInvoice(creditSum([], 350), flat, [first])).toBe(true)
  // A sum that equals the whole line counts as its pieces and keeps the unit.
  expect(creditSum([], 400).lineItems).toMatchObject([{ quantity: 1, unit: 'day', unitPrice: -400 }])
})

it('gives back no more than was paid of an invoice less its Skonto, and takes its lines for credited', () => {
  const left = rules.creditableLines(invoice, [])
  const lines = rules.creditLines(left, new Map(left.map(({ line, quantity }) => [line.id, quantity])))
  // The 2 percent become a discount on the whole note while its lines keep their full quantities.
  // So the total is smaller, yet nothing is left to credit.
  const note: Invoice = { ...rules.buildCreditNote(invoice, lines, '2026-03-01', 2), status: 'finalized' }
  expect(note.total).toBeCloseTo(-0.98 * (invoice.total ?? 0), 2)
  expect(rules.creditableLines(invoice, [note]).every(({ quantity }) => !quantity)).toBe(true)
  const downPayment: Invoice = { ...invoice, isAbschlag: true, chainId: 'order' }
  expect(rules.leftOfDownPayment(downPayment, [note])).toEqual([])
})

it('notices before the number that two devices have credited the same', () => {
  const here = credit([], { a: 2 })
  const there = credit([], { a: 2 })
  expect(rules.exceedsInvoice(here, invoice, [invoice, here])).toBe(false)
  // Two of three pieces here and two there: the other note leaves one, which is less than this one
  // takes. As a draft, the other would not count.
  expect(rules.exceedsInvoice(here, invoice, [invoice, here, there])).toBe(true)
  expect(rules.exceedsInvoice(here, invoice, [invoice, here, { ...there, status: 'draft' }])).toBe(false)
})

it('leaves no cent of VAT open once an invoice was credited in parts', () => {
  const whole = rules.withTotals<Invoice>({
    ...invoice,
    lineItems: [line('a', 2, 10.02)],
    globalDiscount: null,
  })
  const half = {
    ...rules.withTotals<Invoice>({ ...whole, lineItems: [line('a', -1, 10.02)] }),
    isCreditNote: true,
  }
  const notes = ['n', 'm'].map((id): Invoice => ({ ...half, id, creditsInvoiceId: 'i' }))
  // The whole is 20.04 plus 3.81 VAT, 23.85. Each half is 10.02 plus 1.90, 11.92, and twice that
  // is 23.84: one cent remains by plain addition, which openAmountOf must not report.
  expect(notes.reduce((open, { total = 0 }) => open + total, whole.total ?? 0)).toBeCloseTo(0.01)
  expect(rules.openAmountOf(whole, notes)).toBe(0)
  expect(rules.openAmountOf(whole, notes.slice(1))).toBe(11.93)
})

it('counts a credit note once: in its invoice, or as money to pay out', () => {
  const note = credit([], { b: 1 })
  const openOf = (more: Partial<Invoice>) => {
    const open = rules.openAmountsOf([{ ...invoice, ...more }, note])
    return [open.get('i'), open.get(note.id)]
  }
  const { total = 0 } = invoice
  const credited = note.total ?? 0
  expect(openOf({})).toEqual([expect.closeTo(total + credited), 0])
  // Paid with no date given: the note counts as money to pay out in full.
  expect(openOf({ status: 'paid' })).toEqual([0, credited])
  // Who was credited before paying has paid the rest alone.
  const paidOn = (paidAt: string) => openOf({ status: 'paid', paidAt })
  // The note is dated 2026-03-01. A payment after that day was for the reduced amount, one before
  // it was for the full amount, so the credit is still owed.
  expect([paidOn('2999-01-01'), paidOn('2020-01-01')]).toEqual([
    [0, 0],
    [0, credited],
  ])
  // A part was paid, and the rest credited: nobody owes anything, but for what was paid beyond that.
  const paidBeyond = (more: number) =>
    openOf({ status: 'partially_paid', paidAmount: Number((total + credited + more).toFixed(2)) })
  expect([paidBeyond(0), paidBeyond(5)]).toEqual([
    [0, 0],
    [0, -5],
  ])
})

it.each<[string, (note: Invoice) => Invoice]>([
  ['as somebody notes', (note) => rules.settleCreditNote(note, { kind: 'refund', amount: 300 })],
  ['as the bank shows', (note) => ({ ...note, status: 'partially_paid', paidAmount: -300 })],
])('leaves nothing open once a customer has back what a part payment was too much, %s', (_, payOut) => {
  const sale: Invoice = { id: 'sale', status: 'partially_paid', total: 1000, paidAmount: 500 }
  const note: Invoice = {
    id: 'note',
    status: 'sent',
    total: -800,
    isCreditNote: true,
    creditsInvoiceId: 'sale',
  }
  const openOf = (...invoices: Invoice[]) => [...rules.openAmountsOf(invoices).values()]
  // After the credit 200 of 1000 are due, but 500 were paid: 300 have to go back, and they show on
  // the note.
  expect(openOf(sale, note)).toEqual([0, -300])
  // Math.abs turns -0 into 0, which toEqual tells apart.
  expect(openOf(sale, payOut(note)).map(Math.abs)).toEqual([0, 0])
})

it.each<[string, Partial<Invoice>, number, number]>([
  ['a part', { status: 'partially_paid', paidAmount: 700 }, 700, 600],
  ['the rest', { status: 'paid', paidAmount: 800, paidAt: '2027-02-01' }, 100, 100],
])(
  'owes what a second credit note gives back once the first is settled, after %s was paid',
  (_, paid, sum, back) => {
    const sale: Invoice = { id: 'sale', total: 1000, ...paid }
    const note = (id: string, total: number): Invoice => ({
      id,
      total,
      status: 'finalized',
      invoiceDate: '2027-02-01',
      isCreditNote: true,
      creditsInvoiceId: 'sale',
    })
    const first = rules.settleCreditNote(note('first', -200), { kind: 'offset' })
    // The first note leaves 800 to pay. With 700 paid and 700 more credited, 100 are due and 600
    // go back; with all 800 paid, the second credit of 100 goes back whole.
    expect(rules.openAmountsOf([sale, first, note('second', 0 - sum)]).get('second')).toBe(0 - back)
  },
)

it('pays out the later of two credit notes: the first has made the payment smaller', () => {
  const sale: Invoice = {
    id: 'sale',
    total: 1500,
    status: 'paid',
    paidAt: '2027-02-01',
    paidAmount: 1000,
  }
  const note = (id: string, total: number, hour: string): Invoice => ({
    id,
    total,
    status: 'finalized',
    invoiceDate: '2027-02-01',
    finalizedAt: `2027-02-01T${hour}:00:00.000Z`,
    isCreditNote: true,
    creditsInvoiceId: 'sale',
  })
  // The 1000 paid are 1500 less the first 500, so that note is used up and the second is owed in
  // full. All dates are the same day; the hour of finalizing gives the order.
  const open = rules.openAmountsOf([sale, note('first', -500, '09'), note('second', -1000, '15')])
  expect(Object.fromEntries(open)).toEqual({ sale: 0, first: 0, second: -1000 })
})

it.each([
  ['before', '09', -200],
  ['after', '15', 0],
])('knows what somebody has noted first on one day: a payment %s a credit note', (_, hour, back) => {
  const paid: Invoice = {
    id: 'sale',
    total: 1000,
    status: 'paid',
    paidAt: '2027-02-01',
    statusHistory: [{ id: 'h', status: 'paid', at: `2027-02-01T${hour}:00:00.000Z`, channel: 'manual' }],
  }
  const note: Invoice = {
    id: 'note',
    total: -200,
    status: 'finalized',
    invoiceDate: '2027-02-01',
    finalizedAt: '2027-02-01T12:00:00.000Z',
    isCreditNote: true,
    creditsInvoiceId: 'sale',
  }
  // Both dates name the same day, so the time in the status history is compared with finalizedAt
  // at noon: paid at 9, the 200 are owed back; paid at 15, the credit was already taken off.
  expect(rules.openAmountsOf([paid, note]).get('note')).toBe(back)
})
