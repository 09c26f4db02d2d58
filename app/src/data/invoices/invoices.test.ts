/*
 * Checks the rules that take an invoice from draft through sending, payment, crediting and
 * cancellation, and what comes out when two devices change the same one. Refusals are read through
 * `codeOf`, and `invoice` supplies a sent invoice over 119 unless a test asks for something else.
 * The merge tests derive two versions from a common record with the rules themselves and hand them
 * to `mergeVersions`. Several do so with the sides swapped as well, because the result must not
 * depend on whose version is `mine`.
 */
import { expect, it, vi } from 'vitest'
import { mergeVersions } from '@/data/changes'
import { type Invoice, invoices } from '@/data/records/invoices'
import * as rules from '.'

/**
 * Gives null only where nothing was thrown. An error with neither code nor reason gives undefined,
 * so a check for null does not pass by mistake.
 */
const codeOf = (check: () => unknown) => {
  try {
    check()
  } catch (error) {
    return (error as { code?: string; reason?: string }).code ?? (error as { reason?: string }).reason
  }
  return null
}

// 'toString' is a name that every plain object inherits, so a lookup that does not ask for own
// keys would accept it as a unit.
it('refuses what stands in no closed list', () => {
  expect(codeOf(() => rules.assertUnit('liter'))).toBeNull()
  expect(codeOf(() => rules.assertUnit('toString'))).toBe('INVALID_UNIT')
  expect(codeOf(() => rules.assertCurrency('JPY'))).toBe('INVALID_CURRENCY')
})

const buyer = { name: 'Ida', street: 'Weg 1', postalCode: '10115', city: 'Berlin', countryCode: 'DE' }

// Blank text counts as missing, and with street and city both empty the street is reported.
// Country codes must be in capitals: 'de' is refused, not corrected.
it.each([
  [undefined, 'CUSTOMER_SNAPSHOT_MISSING'],
  [{ ...buyer, street: '   ', city: '' }, 'CUSTOMER_STREET_REQUIRED'],
  [{ ...buyer, countryCode: 'de' }, 'INVALID_COUNTRY_CODE'],
  [buyer, null],
])('checks the buyer %j', (snapshot, code) => {
  expect(codeOf(() => rules.assertCustomerSnapshotComplete(snapshot))).toBe(code)
})

// Hours win over the day they were worked on, and 'Montag' is no day unit although it ends in
// 'tag'. A name that already holds a count, such as '3 days', gives no unit, while the ordinal in
// '1. Halber Tag' does no harm.
it.each([
  ['Drehtage', 'day'],
  ['Shooting days, Hamburg', 'day'],
  ['1. Halber Tag', 'day'],
  ['Überstunden am Drehtag', 'hour'],
  ['Anfahrt, km', 'km'],
  ['Reportage am Montag', undefined],
  ['Kit, 3 days', undefined],
  ['3 shooting days', undefined],
  ['Camera\nThree days', undefined],
])('reads the unit of "%s" as %s', (name, unit) => {
  expect(rules.unitInName(name)).toBe(unit)
})

// Days are counted by the calendar: 31 January plus 30 passes the 28 days of February 2026 and
// ends on 2 March. A day that is not padded or does not exist gives null and does not roll over.
// 'constructor' guards against inherited keys, as 'toString' does for units.
it.each([
  ['2026-01-31', 'due_on_receipt', '2026-01-31'],
  ['2026-01-31', 'net30', '2026-03-02'],
  ['2026-12-20', 'net14', '2027-01-03'],
  ['2026-2-5', 'net14', null],
  ['2026-02-30', 'net14', null],
  ['2026-02-03', 'constructor', null],
  ['2026-02-03', 'custom', null],
])('makes an invoice of %s due by %s on %s', (invoiceDate, preset, due) => {
  expect(rules.computeDueDate({ invoiceDate, preset })).toBe(due)
})

it('tells goods from services that are sold abroad without tax', () => {
  const build = (tax_treatment: string, more = {}) =>
    rules.buildInvoiceRecord({ invoicePayload: { tax_treatment, ...more } })
  const goods = { intraCommunityKind: 'goods' }
  expect(build('reverse_charge', goods)).toMatchObject({
    intraCommunityKind: 'goods',
    sourcePayload: { intra_community_kind: 'goods' },
  })
  // Without a kind in the payload, reverse charge falls back to services.
  expect(build('reverse_charge').intraCommunityKind).toBe('services')
  expect(build('outside_eu', goods)).toMatchObject({
    intraCommunityKind: 'goods',
    sourcePayload: { tax_treatment: 'outside_eu' },
  })
  // A taxed sale has no such kind, even where the payload still carries one.
  expect(build('standard', goods).intraCommunityKind).toBeUndefined()
})

const line = { id: 'l', quantity: 1, unitPrice: 100, taxRate: 19, unit: 'pcs' }
/**
 * The totals are computed after `more` is spread in, so a total passed here is replaced by what
 * the lines give: 100 plus 19 % is 119. A test that needs other figures must lay them over the
 * result or write the record out.
 */
const invoice = (more: Partial<Invoice> = {}): Invoice =>
  rules.withTotals({ id: 'i', ownerUid: 'me', status: 'sent', lineItems: [line], ...more })

it('stays paid or late when it is mailed again', () => {
  const sentAt = '2026-03-01T10:00:00.000Z'
  const send = (status: Invoice['status']) => {
    const sent = rules.applyMarkSent(invoice({ status }), sentAt)
    // The last entry of the history is the one that sending has just added.
    return [sent.status, sent.statusHistory?.at(-1)?.channel, sent.updatedAt]
  }
  expect(send('finalized')).toEqual(['sent', 'email', sentAt])
  // Only 'finalized' moves on to 'sent'. Any other status stays, and the channel 're-send' tells
  // the later mail from the first.
  expect(send('paid')).toEqual(['paid', 're-send', sentAt])
})

it('puts only what was still owed into the till', () => {
  const pay = (paid: Invoice, registerId?: string, others: Invoice[] = []) =>
    rules.applyMarkPaid(paid, { paidAt: '2026-03-01', paymentMethod: 'cash', registerId }, others).cashPayment
  const credit = invoice({
    id: 'c',
    isCreditNote: true,
    creditsInvoiceId: 'i',
    lineItems: [{ ...line, unitPrice: -10 }],
  })
  // Cash without a till leaves no cash entry, though the invoice still becomes paid.
  expect(pay(invoice())).toBeNull()
  // 119 less the 19 already paid leaves 100 for the till.
  expect(pay(invoice({ paidAmount: 19 }), 'till')?.amount).toBe(100)
  // The credit of 10 net is 11.90 with tax, so 107.10 is still owed.
  expect(pay(invoice(), 'till', [credit])?.amount).toBe(107.1)
  const refunded = { ...credit, creditSettlement: { kind: 'refund' as const, settledAt: '' } }
  // Neither credit lowers the debt here: one was paid out to the customer, the other is still a
  // draft. The full 119 stays open.
  expect(rules.openAmountOf(invoice(), [refunded, { ...credit, status: 'draft' }])).toBe(119)
  expect(rules.openAmountOf(invoice({ status: 'paid' }))).toBe(0)
})

it('settles a credit note once', () => {
  const note = invoice({ isCreditNote: true, status: 'finalized' })
  const settle = (given: Invoice, kind: unknown = 'refund') =>
    rules.settleCreditNote(given, { kind: kind as 'refund' })
  const settled = settle(note)
  expect(settled).toMatchObject({ status: 'paid', paidAmount: 119, creditSettlement: { kind: 'refund' } })
  // Each of these fails a different check, and the order of the checks counts: `settled` is also
  // 'paid', but is refused for its settlement before its status is looked at.
  const refused = [invoice(), settled, { ...note, status: 'paid' as const }]
  expect(refused.map((one) => codeOf(() => settle(one)))).toEqual([
    'not-a-credit-note',
    'already-settled',
    'not-finalized',
  ])
  // The note itself could be settled, so the refusal can come only from the unknown kind.
  expect(codeOf(() => settle(note, 'gift'))).toBe('invalid-kind')
})

it('takes an invoice back to the cent, and makes a copy of that a usable draft', () => {
  // An absolute discount moves a line towards zero, also a negative one: 100 becomes 90 and -20
  // becomes -10. Less 5 for the whole invoice that is 75, and with 19 % tax 89.25.
  const discounted = invoice({
    lineItems: [100, -20].map((unitPrice) => ({
      ...line,
      id: `${unitPrice}`,
      unitPrice,
      lineDiscountType: 'absolute',
      lineDiscountValue: 10,
    })),
    globalDiscount: { type: 'absolute', value: 5 },
  })
  const cancellation = rules.buildCancellation(discounted, '2026-03-01')
  expect([discounted.total, cancellation.total]).toEqual([89.25, -89.25])
  // Building it twice must give equal records, so nothing in a cancellation, its id included, may
  // be random.
  expect(rules.buildCancellation(discounted, '2026-03-01')).toEqual(cancellation)
  // The copy turns the amounts back to positive, and the discounts must be above zero again too,
  // or they would raise the price.
  expect(rules.duplicateInvoiceAsDraft(cancellation)).toMatchObject({
    status: 'draft',
    total: 89.25,
    dueDate: null,
    lineItems: [{ lineDiscountValue: 10 }, { lineDiscountValue: 10 }],
  })
  const [cancelled, reversal] = rules.asCancelled(discounted, cancellation, 'RE-2')
  expect(cancelled).toMatchObject({ status: 'cancelled', cancelledByInvoiceId: reversal.id })
  expect(reversal).toMatchObject({ status: 'finalized', invoiceNumber: 'RE-2', cancelsInvoiceId: 'i' })
})

it('takes a final invoice back with the sum that an earlier version gave it', () => {
  const lineItems = [
    { ...line, id: 'work', unitPrice: 1000 },
    { ...line, id: 'paid', unitPrice: -300, isDeduction: true },
  ]
  const globalDiscount = { type: 'percent' as const, value: 10 }
  // The stored figures are laid over the computed ones: 1000 less 300, less 10 %, is 630, and
  // 119.70 tax makes 749.70. The cancellation has to mirror these, not a new calculation, or the
  // two papers would not cancel out.
  const issued = { ...invoice({ lineItems, globalDiscount }), subtotal: 630, taxAmount: 119.7, total: 749.7 }
  expect(rules.buildCancellation(issued, '2027-01-02')).toMatchObject({ subtotal: -630, total: -749.7 })
})

it('adds up what an order has billed, less what was credited, and what was paid of that', () => {
  const part = { chainId: 'order', isAbschlag: true }
  const all: Invoice[] = [
    { id: 'closing', chainId: 'order', status: 'sent', total: 600 },
    {
      ...part,
      id: 'second',
      status: 'partially_paid',
      total: 100,
      paidAmount: 30,
      invoiceDate: '2026-03-02',
    },
    { ...part, id: 'first', status: 'paid', total: 400, invoiceDate: '2026-02-27' },
    { ...part, id: 'wrong', status: 'cancelled', total: 999 },
    { ...part, id: 'next', status: 'draft', total: 999, invoiceDate: '2026-03-02' },
    { id: 'note', status: 'sent', isCreditNote: true, creditsInvoiceId: 'closing', total: -50 },
    { id: 'other', status: 'paid', total: 999 },
  ]
  const { invoices, ...sums } = rules.orderOf(all, 'order')
  // The cancelled part is left out and the draft is listed. The credit note has no `chainId` and
  // belongs here only through the invoice it credits. Papers without a date come last.
  expect(invoices.map(({ id }) => id)).toEqual(['first', 'second', 'next', 'closing', 'note'])
  // Billed is 400 + 100 + 600 - 50 = 1050, without the draft. Paid is 400 for the first part,
  // which has no `paidAmount` and counts in full, plus 30 of the second.
  expect(sums).toEqual({ billed: 1050, kept: 0, paid: 430 })
  // Invoices without a chain must not be taken for one order just because their `chainId` is
  // undefined too.
  expect(rules.orderOf(all, undefined).invoices).toEqual([])
})

it('cancels neither what was credited nor what a closing invoice deducts', () => {
  // Null means that the invoice may be cancelled; otherwise the answer names the obstacle.
  const why = (one: Invoice, ...others: Invoice[]) => rules.whyNotCancellable(one, others)
  const down = invoice({ isAbschlag: true, chainId: 'order' })
  expect([why(down), why(invoice({ status: 'pending' })), why(invoice({ isStorno: true }))]).toEqual([
    null,
    'status',
    'status',
  ])
  expect(why(invoice(), invoice({ id: 'c', isCreditNote: true, creditsInvoiceId: 'i' }))).toBe('credited')
  // The same down payment could be cancelled above. What blocks it now is the closing invoice in
  // its chain.
  expect(why(down, invoice({ id: 'closing', chainId: 'order' }))).toBe('deducted')
})

it.each<[Partial<Invoice>, string]>([
  [{ status: 'draft' }, 'delete duplicate makeRecurring relink'],
  [{ status: 'pending' }, 'duplicate makeRecurring relink'],
  [{ status: 'cancelled' }, 'download duplicate view'],
  [{ status: 'finalized', isStorno: true }, 'download duplicate makeRecurring markPaid relink send view'],
  [{ status: 'draft', importedFrom: 'einvoice' }, 'deleteImported download view'],
  [{ status: 'partially_paid', isCreditNote: true }, ''],
])('offers for %j: %s', (more, actions) => {
  // Sorted, so the expected names stand in alphabetical order and the order in which the rules add
  // actions does not matter.
  expect([...rules.invoiceRowActions(invoice(more))].sort().join(' ')).toBe(actions)
})

it.each([
  [{ status: 'draft', isLockHolder: true }, 'canFinalize canCancel'],
  [{ status: 'draft', isLockHolder: true, lineItemCount: 0 }, 'canCancel'],
  [{ status: 'draft' }, ''],
  [
    { status: 'draft', isLockHolder: true, isCreditNote: true, total: -50 },
    'canFinalizeCreditNote canCancel',
  ],
  [{ status: 'draft', isLockHolder: true, isCreditNote: true, total: 0 }, 'canCancel'],
  [{ status: 'finalized', isStorno: true }, 'canSend canDownload'],
  [{ status: 'sent' }, 'canSend canDownload canStorno canIssueMahnung'],
  [{ status: 'sent', isCreditNote: true }, 'canSend canDownload canSettleCreditNote'],
  [{ status: 'draft', importedFrom: 'sevdesk', isLockHolder: true }, 'canDownload'],
] as const)('allows for %j: %s', (situation, allowed) => {
  const permissions = Object.entries(rules.invoiceActionPermissions(situation))
  // Nothing is sorted here: the expected names follow the order of the keys in the permissions
  // object.
  expect(permissions.flatMap(([name, isAllowed]) => (isAllowed ? name : [])).join(' ')).toBe(allowed)
})

it('counts a part once that two devices have noted, and twice where one device notes it twice', () => {
  const sent = { id: 'part', status: 'sent', total: 1000 } as Invoice
  const pay = (invoice: Invoice) =>
    rules.applyPayment(invoice, { amount: 300, paidAt: '2027-01-15', paymentMethod: 'bank_transfer' })
  // Both sides note the same payment on the same version, so the merge must keep one entry of 300.
  // Noted again on top of itself, it is a second payment and makes 600.
  const both = mergeVersions(invoices, { common: sent, mine: pay(sent), theirs: pay(sent) })
  expect(both).toMatchObject({ record: { paidAmount: 300, manualPayments: [{ amount: 300 }] }, refused: [] })
  expect(pay(pay(sent))).toMatchObject({ paidAmount: 600, manualPayments: [{}, {}] })
})

it.each([
  ['bank_transfer', undefined],
  ['cash', 'till'],
])(
  'keeps a full payment (%s) whole beside a part that another device has noted',
  (paymentMethod, registerId) => {
    const sent = { id: 'part', status: 'sent', total: 1000 } as Invoice
    const part = rules.applyPayment(sent, {
      amount: 300,
      paidAt: '2027-01-15',
      paymentMethod: 'bank_transfer',
    })
    // Without an amount the payment covers all that is open, here 1000.
    const full = rules.applyPayment(sent, { paidAt: '2027-01-20', paymentMethod, registerId })
    for (const sides of [
      { mine: part, theirs: full },
      { mine: full, theirs: part },
    ]) {
      const { record, refused } = mergeVersions(invoices, { common: sent, ...sides })
      const both = record as Invoice
      expect(refused).toEqual([])
      // 300 and 1000 came in for a debt of 1000, so 300 is too much. The merge keeps both payments
      // and leaves the decision to a person.
      expect([both.status, rules.overpaidBy(both)]).toEqual(['paid', 300])
      // Cuts the full payment down to what the part had left open; the part itself stays as noted.
      const rest = rules.withRestOnly(both)
      expect([rules.overpaidBy(rest), rest.manualPayments]).toEqual([0, part.manualPayments])
      // What a person has decided stands when another device comes with the old version.
      const later = mergeVersions(invoices, { common: both, mine: { ...both, notes: 'x' }, theirs: rest })
      expect(rules.overpaidBy(later.record as Invoice)).toBe(0)
    }
  },
)

it('leaves a cancelled invoice cancelled where another device notes that it was paid, and says so', () => {
  const sent = invoice({ status: 'sent', total: 1000 })
  const paid = rules.applyPayment(sent, { paidAt: '2027-01-15', paymentMethod: 'bank_transfer' })
  const cancelled = { ...sent, status: 'cancelled' as const, cancelledByInvoiceId: 'storno' }
  for (const sides of [
    { mine: paid, theirs: cancelled },
    { mine: cancelled, theirs: paid },
  ]) {
    // The cancellation wins on either side, but the day of payment survives in the record.
    // `isLockedOut` is what reports the conflict, since no field is refused.
    expect(mergeVersions(invoices, { common: sent, ...sides })).toMatchObject({
      record: { status: 'cancelled', paidAt: '2027-01-15' },
      refused: [],
      isLockedOut: true,
    })
  }
})

it('opens an invoice again whose first part is taken back after another device has settled the rest', () => {
  const sent = { id: 'part', status: 'sent', total: 1000 } as Invoice
  const pay = (one: Invoice, amount: number) =>
    rules.applyPayment(one, { amount, paidAt: '2027-01-15', paymentMethod: 'cash', registerId: 'till' })
  const part = pay(sent, 400)
  // 400 and 600 settle the 1000, so the second payment is held as the one that closed the invoice.
  const paid = pay(part, 600)
  for (const sides of [
    { mine: sent, theirs: paid },
    { mine: paid, theirs: sent },
  ]) {
    // Going back from `part` to `sent` means that the 400 are taken back. The closing 600 then
    // turn into an ordinary part that keeps its till, and `cashPayment` is emptied so that they
    // are not counted twice.
    const record = mergeVersions(invoices, { common: part, ...sides }).record as Invoice
    expect(record).toMatchObject({
      status: 'partially_paid',
      paidAmount: 600,
      manualPayments: [{ amount: 600, registerId: 'till' }],
      cashPayment: null,
    })
    expect(pay(record, 400)).toMatchObject({ status: 'paid', cashPayment: { amount: 400 } })
  }
})

it('adds up what two devices have noted or taken back of an invoice, and asks nobody for the sum', () => {
  const sent = { id: 'part', status: 'sent', total: 1000, statusHistory: [] } as Invoice
  // The day comes from the amount, 300 giving the 30th and 200 the 20th, so that the two payments
  // differ in more than their sum.
  const pay = (one: Invoice, amount: number) =>
    rules.applyPayment(one, { amount, paidAt: `2027-01-${amount / 10}`, paymentMethod: 'bank_transfer' })
  const part = pay(sent, 300)
  // First both sides add to nothing: 300 + 200 = 500. Then one side takes the 300 back while the
  // other adds 200, which leaves 200.
  for (const [common, one, other, paidAmount] of [
    [sent, part, pay(sent, 200), 500],
    [part, sent, pay(part, 200), 200],
  ] as const) {
    for (const [mine, theirs] of [
      [one, other],
      [other, one],
    ])
      expect(mergeVersions(invoices, { common, mine, theirs })).toMatchObject({
        record: { status: 'partially_paid', paidAmount },
        refused: [],
      })
  }
})

it('says how much more was noted where two devices have noted too many parts', () => {
  const parts = [600, 300, 200].map((amount) => ({ id: `${amount}`, amount, paidAt: '2027-01-15' }))
  const paid = { id: 'part', status: 'paid', total: 1000, paidAmount: 1000, manualPayments: parts } as Invoice
  // 600 + 300 + 200 is 1100, which is 100 above the total.
  expect(rules.overpaidBy(paid)).toBe(100)
  expect(rules.overpaidBy({ ...paid, manualPayments: parts.slice(0, 2) })).toBe(0)
})

it.each([19, 119])('knows that %d € go back which came in while another device cancelled', (amount) => {
  // Sets the clock to a given second, because the order of payment and cancellation is what counts
  // here. Months start at 0, so this is January.
  const at = (second: number) => vi.useFakeTimers({ now: new Date(2027, 0, 15, 8, 0, second) })
  const cancel = (one: Invoice) => rules.asCancelled(one, rules.buildCancellation(one, '2027-01-10'), '2')[0]
  const sent = invoice()
  at(1)
  const theirs = cancel(sent)
  at(2)
  // Noted one second after the other device cancelled. 19 is a part of the 119 owed and 119 the
  // whole, and either must go back in full.
  const mine = rules.applyPayment(sent, { amount, paidAt: '2027-01-15', paymentMethod: 'bank_transfer' })
  const { record } = mergeVersions(invoices, { common: sent, mine, theirs })
  expect(rules.owedBackOf(record as Invoice)).toBe(amount)
  at(3)
  // Whoever cancels what is paid has read that.
  if (mine.status === 'paid') expect(rules.owedBackOf(cancel(mine))).toBe(0)
})

it('takes nothing out of the till where the parts beside a full payment are more than was owed', () => {
  const day = { paidAt: '2027-01-20' }
  // The parts alone come to 1200, more than is owed, so the rest for the full payment would fall
  // below zero. It stops at 0, as a negative amount would take cash out of the till.
  const rest = rules.withRestOnly(
    invoice({
      status: 'paid',
      total: 1000,
      manualPayments: ['a', 'b'].map((id) => ({ ...day, id, amount: 600 })),
      cashPayment: { ...day, registerId: 'till', amount: 1000 },
    }),
  )
  expect([rest.cashPayment?.amount, rules.overpaidBy(rest)]).toEqual([0, 0])
})

it.each([
  ['beside what a bank had paid, and before a credit note', 100, '9999'],
  ['after a credit note', 0, '2020'],
])(
  'keeps a full payment whole that a device with an older version has noted without its sum, %s',
  (_, paidAmount, finalizedAt) => {
    const sent = { id: 'part', status: 'sent', total: 1000, paidAmount } as Invoice
    const payment = { paidAt: '2027-01-15', paymentMethod: 'bank_transfer' }
    const mine = rules.applyPayment(sent, { ...payment, amount: 300 })
    const full = rules.applyPayment(sent, payment)
    // Strips the sum from the history, so the size of the full payment has to be worked out from
    // what was open at the time: 1000 - 100 = 900 in the first case, 1000 - 200 = 800 in the
    // second.
    const theirs = { ...full, statusHistory: full.statusHistory?.map(({ amount: _sum, ...entry }) => entry) }
    const both = mergeVersions(invoices, { common: sent, mine, theirs }).record as Invoice
    const credited = { isCreditNote: true, creditsInvoiceId: 'part', status: 'sent', total: -200 }
    expect(rules.overpaidBy(both, [{ id: 'note', finalizedAt, ...credited } as Invoice])).toBe(300)
  },
)

it('tells each part payment once in the history', () => {
  const sent = { id: 'part', status: 'sent', total: 100, statusHistory: [] } as Invoice
  const pay = (invoice: Invoice, amount: number) =>
    rules.applyPayment(invoice, { amount, paidAt: '2026-03-01', paymentMethod: 'bank_transfer' })
  const paid = [20, 30, 50].reduce(pay, sent)
  // The 50 settle the invoice and are told by its 'paid' entry, so only 20 and 30 are parts. The
  // shown history leaves out the entries of those parts.
  expect(paid.manualPayments?.map(({ amount }) => amount)).toEqual([20, 30])
  expect(rules.shownHistory(paid).map(({ status }) => status)).toEqual(['paid'])
})
