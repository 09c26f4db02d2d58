/*
 * Checks what keeps an invoice from getting its number: what `whatIsMissing` says it lacks, and
 * what `doubtsAbout` asks before it is finalized. The cases spread a few changed fields over one
 * complete invoice, so a result can be traced to those fields. Further invoices are handed in as a
 * list, and a shared `chainId` ties a closing invoice to its down payments. Later cases follow the
 * same papers through finalizing, copying, cancelling and a change of tax rates, and end with
 * numbers that another program gave.
 */
import { computeTotals } from '@common/sales/totals'
import { expect, it } from 'vitest'
import { issuerOf } from '@/data/companies'
import type { Invoice } from '@/data/records/invoices'
import {
  buildAbschlagInvoice,
  doubtsAbout,
  duplicateInvoiceAsDraft,
  finalizeInvoice,
  importedNumberAhead,
  usualTreatment,
  whatIsMissing,
  whyNotCancellable,
  withRates,
  withTax,
  withTotals,
} from '.'

const address = { street: 'Lindenhof 3', postalCode: '24103', city: 'Kiel', countryCode: 'DE' }
const preferences = {
  companyName: 'Mira Vehling',
  impressum: address,
  financials: { steuernummer: '20/418', iban: 'DE02120300000000202051' },
}
/**
 * This seller has a tax number and an IBAN but no VAT ID. The cases that expect `sellerVatId` or
 * `noXmlWithoutVatId` depend on that, and the IBAN keeps `noIban` out of the others.
 */
const seller = issuerOf({ companyId: null, person: null, preferences: preferences as never })
/**
 * One day at 480 with 19 % makes 91.20 of tax and a total of 571.20. Most doubts below are asked
 * on 2026-03-01, between the invoice date and the due date, so neither `futureDate` nor
 * `dueDateOver` joins in. Moving these dates changes many expected lists.
 */
const whole: Invoice = {
  id: 'i',
  invoiceDate: '2026-02-19',
  leistungsdatumStart: '2026-02-02',
  dueDate: '2026-03-05',
  customerSnapshot: { ...address, name: 'Fjordlys' },
  lineItems: [{ id: 'l', description: 'Day', quantity: 1, unitPrice: 480, taxRate: 19 }],
}
const line = whole.lineItems?.[0] as NonNullable<Invoice['lineItems']>[number]
const abroad = { ...whole.customerSnapshot, countryCode: 'AT' }
/**
 * The builder gives the down payment its `chainId`. An invoice that is spread with `ofOrder`
 * belongs to the same order and has to account for this payment, while `whole` alone does not.
 */
const paid = { ...buildAbschlagInvoice({ netAmount: 100 }), status: 'paid' as const }
const ofOrder = { chainId: paid.chainId as string }

// Expected names stand in the order in which `whatIsMissing` puts its list together, as `toEqual`
// compares positions too. An invoice without lines reports `lines` but no `amount`, because
// `missingInLines` returns before it computes a total. In the row on texts and quantities, the
// nameless line still bills 480, so `amount` is absent there as well.
it.each<[string, Partial<Invoice>, string[]]>([
  ['nothing', {}, []],
  [
    'all at once',
    { customerSnapshot: {}, leistungsdatumStart: null, lineItems: [] },
    ['customer', 'serviceDate', 'lines'],
  ],
  ['a country that nobody knows', { customerSnapshot: { ...abroad, countryCode: '' } }, ['customer']],
  [
    'texts and quantities',
    {
      lineItems: [
        { ...line, description: ' ' },
        { ...line, quantity: 0 },
      ],
    },
    ['lineText', 'lineQuantity'],
  ],
  [
    'both VAT ids',
    { customerSnapshot: abroad, taxTreatment: 'reverse_charge' },
    ['customerVatId', 'sellerVatId'],
  ],
  ['no VAT id at home, where the question is whether VAT is due', { taxTreatment: 'reverse_charge' }, []],
  ['no service day before the work', { leistungsdatumStart: null, isAbschlag: true }, []],
  ['a credit note that asks for money', { isCreditNote: true }, ['amount']],
  ['what was paid before', ofOrder, ['deductions']],
])('misses %s', (_, more, missing) => {
  expect(whatIsMissing({ ...whole, ...more }, seller, [paid]).map(({ what }) => what)).toEqual(missing)
})

it('names the line that has no price yet where an invoice comes to nothing', () => {
  // The line with quantity 0 comes first but has a price of 480. The search goes by `unitPrice`,
  // so it passes that line and names `free`. The quantity is reported as an entry of its own,
  // hence the check for one entry instead of the whole list.
  const lineItems = [
    { ...line, quantity: 0 },
    { ...line, id: 'free', unitPrice: 0 },
  ]
  expect(whatIsMissing({ ...whole, lineItems }, seller, [])).toContainEqual({
    what: 'amount',
    lineId: 'free',
  })
})

it('asks a seller outside the EU for no VAT ID, as there is none', () => {
  const impressum = { ...address, city: 'Los Angeles', countryCode: 'US' }
  const maya = issuerOf({ companyId: null, person: null, preferences: { companyName: 'Maya', impressum } })
  const toBerlin: Invoice = {
    ...whole,
    taxTreatment: 'reverse_charge',
    customerSnapshot: { ...whole.customerSnapshot, ustIdNr: 'DE123456788' },
  }
  const toZurich: Invoice = {
    ...whole,
    taxTreatment: 'outside_eu',
    customerSnapshot: { ...abroad, countryCode: 'CH' },
  }
  expect([toBerlin, toZurich].flatMap((invoice) => whatIsMissing(invoice, maya, []))).toEqual([])
  // Maya was given no bank details, which leaves `noIban`. The 19 % on the line raises nothing,
  // since rates are looked at under the standard treatment alone.
  expect(doubtsAbout(toZurich, maya, '2026-02-19')).toEqual(['noIban'])
})

it.each([
  ['GB', 'taxedAbroad', 'reverse_charge'],
  ['FR', undefined, 'standard'],
  ['US', 'unusualTaxRate', 'standard'],
])(
  'asks a seller from %s about VAT for a business in Germany that has named no VAT ID: %s',
  (from, doubt, usual) => {
    const invoice = { ...whole, lineItems: [{ ...line, taxRate: 20 }] }
    const abroad = { ...seller, countryCode: from }
    // Doubts come in the order of the keys in `doubtsAbout`, so the first one is the rate for the
    // US, ahead of any doubt about tax areas.
    expect(doubtsAbout(invoice, abroad, '2026-02-19')[0]).toBe(doubt)
    expect(usualTreatment(invoice, abroad)).toBe(usual)
  },
)

it('closes an order whose down payment was paid in part, once the rest of that was credited', () => {
  // The down payment comes to 119, of which 59.50 is paid. The credit of 50 net takes back 59.50
  // with tax, so 119 - 59.50 - 59.50 leaves nothing open.
  const part: Invoice = { ...withTotals(paid), status: 'partially_paid', paidAmount: 59.5 }
  const credit = { ...line, id: 'c', unitPrice: -50, lineNet: -50 }
  const note: Invoice = withTotals({
    ...whole,
    id: 'n',
    status: 'finalized',
    isCreditNote: true,
    creditsInvoiceId: part.id,
    lineItems: [credit],
  })
  const missing = (all: readonly Invoice[]) =>
    whatIsMissing({ ...whole, ...ofOrder }, seller, all).map(({ what }) => what)
  expect(missing([part])).toEqual(['partlyPaidDownPayments'])
  // With nothing open, the down payment counts as paid, but no line of the closing invoice refers
  // to it yet. The answer therefore moves on from the part payment to the deduction.
  expect(missing([part, note])).toEqual(['deductions'])
  // Like the down payment itself, its credit note may know no day of work.
  expect(whatIsMissing({ ...note, leistungsdatumStart: null }, seller, [part])).not.toContainEqual({
    what: 'serviceDate',
  })
})

it('closes an order that was paid in advance, and takes its final invoice for paid', () => {
  // `sourceRef` is what marks the down payment as taken off: ids are compared, not sums, so 480
  // may stand here against a down payment of 100 net.
  const deduction = { ...line, id: 'd', unitPrice: -480, sourceRef: { kind: 'invoice', id: paid.id } }
  const closing: Invoice = withTotals({ ...whole, ...ofOrder, lineItems: [line, deduction] })
  expect(whatIsMissing(closing, seller, [paid])).toEqual([])
  expect(finalizeInvoice(closing, { invoiceNumber: 'RE-2' })).toMatchObject({ total: 0, status: 'paid' })
  expect(finalizeInvoice(whole, { invoiceNumber: 'RE-3' }).status).toBe('finalized')
  // 480 - 500 leaves -20 net. A total of zero is accepted where a down payment is deducted, a
  // negative one is not.
  const tooMuch = { ...deduction, unitPrice: -500 }
  const below = { ...closing, lineItems: [line, tooMuch] }
  expect(whatIsMissing(below, seller, [paid]).map(({ what }) => what)).toEqual(['amount'])
})

it('asks to cancel a down payment that nobody has paid', () => {
  const unpaid = { ...paid, status: 'sent' as const }
  expect(whatIsMissing({ ...whole, ...ofOrder }, seller, [unpaid])).toMatchObject([
    { what: 'unpaidDownPayments' },
  ])
})

it('takes off no down payment that was cancelled since, and lets none go that was taken off', () => {
  const deduction = { ...line, id: 'd', unitPrice: -100, sourceRef: { kind: 'invoice', id: paid.id } }
  const closing: Invoice = { ...whole, ...ofOrder, status: 'sent', lineItems: [line, deduction] }
  expect(whatIsMissing(closing, seller, [paid])).toEqual([])
  expect(whatIsMissing(closing, seller, [{ ...paid, status: 'cancelled' }])).toMatchObject([
    { what: 'cancelledDownPayments' },
  ])
  const copy: Invoice = { ...duplicateInvoiceAsDraft(closing), status: 'sent' }
  expect(copy.chainId).toBe(ofOrder.chainId)
  // The `chainId` is wrong on purpose: the down payment must still be found as deducted when the
  // order no longer links the two.
  expect(whyNotCancellable(paid, [{ ...copy, chainId: 'lost by an older copy' }])).toBe('deducted')
})

it('doubts an invoice that nobody can pay and nobody has paid', () => {
  const withoutAccount = { ...seller, iban: '' }
  expect(doubtsAbout(whole, withoutAccount, '2026-03-01')).toEqual(['noIban'])
  expect(doubtsAbout({ ...whole, paymentId: 'p' }, withoutAccount, '2026-03-01')).toEqual([])
})

it('takes the rates of other countries as they are', () => {
  // Only the seller moves, the customer stays in Germany. Other doubts may come up because of
  // that, so the checks look for the rate alone.
  const doubts = (taxRate: number, more: Partial<typeof seller>) =>
    doubtsAbout({ ...whole, lineItems: [{ ...line, taxRate }] }, { ...seller, ...more }, '2026-03-01')
  const austrian = { ...seller, countryCode: 'AT' }
  expect(doubts(20, austrian)).not.toContain('unusualTaxRate')
  expect(doubts(19, austrian)).toContain('unusualTaxRate')
  const french = { ...seller, countryCode: 'FR' }
  expect(doubts(5.5, french)).not.toContain('unusualTaxRate')
  expect(doubts(28, french)).toContain('unusualTaxRate')
  // Lines from before somebody had said where they are.
  expect(doubts(19, { countryCode: 'US' })).toContain('unusualTaxRate')
})

it('doubts a late date, and tax on the paper of a small business', () => {
  const small = { ...seller, isSmallBusiness: true }
  // The day after the due date of 2026-03-05. On the due date itself nothing would be over yet.
  expect(doubtsAbout(whole, small, '2026-03-06')).toEqual(['dueDateOver', 'smallBusinessWithTax'])
  const credit = { ...whole, isCreditNote: true }
  expect(doubtsAbout(credit, small, '2026-03-01')).toEqual([])
})

it('doubts a paper without tax from the time of a small business, whose lines have no rate', () => {
  const lineItems = [{ ...line, taxRate: 0 }]
  const old: Invoice = { ...whole, lineItems, taxTreatment: 'kleinunternehmer' }
  expect(doubtsAbout(old, seller, '2026-03-01')).toEqual(['noLongerSmall'])
  // What the business says of itself is still on its way.
  expect(doubtsAbout(old, { ...seller, isAway: 'arriving' }, '2026-03-01')).toEqual([])
  expect(computeTotals({ ...old, ...withTax(old, seller) })).toMatchObject({ taxAmount: 91.2 })
  // What was paid in advance then had no VAT, and no more than that is taken off.
  const deposit = { ...line, id: 'deposit', quantity: 1, unitPrice: -100, taxRate: 0, isDeduction: true }
  // The deposit keeps its rate of 0, so the tax stays 19 % of 480, which is 91.20. Taxed like the
  // other line, it would bring the tax down to 72.20.
  const closing = { ...old, lineItems: [...lineItems, deposit] }
  expect(computeTotals({ ...closing, ...withTax(closing, seller) })).toMatchObject({ taxAmount: 91.2 })
})

it.each([
  ['fills in the rate where no line has one', [0, 0], [19, 19]],
  ['leaves what is passed on at 0 %', [19, 0], [19, 0]],
])('charges VAT again on a copy for a customer at home: %s', (_, before, after) => {
  const lineItems = before.map((taxRate) => ({ ...line, taxRate }))
  const copy: Invoice = { ...whole, lineItems, taxTreatment: 'reverse_charge' }
  const taxed: Invoice = { ...copy, ...withRates(copy, { taxTreatment: 'standard' }, seller) }
  expect(taxed.lineItems?.map(({ taxRate }) => taxRate)).toEqual(after)
})

it('asks about the date of a device whose clock is behind', () => {
  const ask = (latestDay: string) => doubtsAbout(whole, seller, '2026-03-01', { latestDay })
  // Days are compared as ISO strings, and an equal day is not behind.
  expect([ask('2027-03-01'), ask('2026-03-01')]).toEqual([['clockBehind'], []])
})

it.each([
  [{ taxTreatment: 'outside_eu' }, { countryCode: 'CH' }, ['noXmlWithoutVatId']],
  [{ taxTreatment: 'outside_eu' }, { countryCode: 'DE' }, ['wrongTreatment', 'noXmlWithoutVatId']],
  [{ taxTreatment: 'reverse_charge' }, { countryCode: 'GR', ustIdNr: 'EL123' }, []],
  // As on a copy whose customer is another one now.
  [{ taxTreatment: 'reverse_charge' }, { countryCode: 'DE', ustIdNr: 'DE123' }, ['wrongTreatment']],
  [{}, { countryCode: 'AU', ustIdNr: 'ATU12345678' }, ['taxedAbroad', 'foreignVatId']],
  [{}, { countryCode: 'FR', ustIdNr: 'FR40303265045' }, ['taxedAbroad']],
  [{}, { countryCode: 'FR' }, []],
  [{}, { countryCode: 'CH', customerType: 'consumer' }, []],
  [{ lineItems: [{ ...line, unitPrice: 0 }] }, {}, ['freeLines']],
  [{ invoiceDate: '2031-02-19', dueDate: null }, {}, ['futureDate']],
  [{ lineItems: [{ ...line, taxRate: 100 }] }, {}, ['unusualTaxRate']],
  [{ lineItems: [{ ...line, taxRate: 20 }] }, {}, ['unusualTaxRate']],
] as const)('asks whether %j is meant for %j', (fields, customer, doubts) => {
  const invoice = {
    ...whole,
    ...fields,
    customerSnapshot: { ...whole.customerSnapshot, ...customer },
  } as Invoice
  // The contacts start out equal to the customer, so `otherAddress` is in none of the expected
  // lists. The loop then changes one field at a time, and either must be enough to raise it.
  const inContacts = { ...invoice.customerSnapshot }
  expect(doubtsAbout(invoice, seller, '2026-03-01', { inContacts })).toEqual(doubts)
  for (const change of [{ city: 'Husum' }, { name: 'Halligkind Produktion GmbH' }]) {
    const moved = doubtsAbout(invoice, seller, '2026-03-01', { inContacts: { ...inContacts, ...change } })
    expect(moved).toContain('otherAddress')
  }
})

it.each<[string, string, string | undefined]>([
  ['the next number', 'RE-2027-0003', 'RE-2027-0003'],
  ['one that comes later', 'RE-2027-0118', 'RE-2027-0118'],
  ['one that was passed', 'RE-2027-0002', undefined],
  ['another year', 'RE-2026-0118', undefined],
  ['another beginning', 'K-2027-0003', undefined],
  ['another form', '2027/3', undefined],
])('sees whether the own numbers reach those of another program: %s', (_, invoiceNumber, ahead) => {
  // The own numbers have reached 2, so an imported number counts from 3 on, if it has the same
  // prefix, year and form.
  const own: Invoice = { id: 'own', status: 'sent', invoiceNumber: 'RE-2027-0002' }
  const imported: Invoice = { id: 'imported', status: 'sent', invoiceNumber, importedFrom: 'sevdesk' }
  expect(importedNumberAhead([own, imported], 'RE', 2027)).toBe(ahead)
  // Without `importedFrom` the same number is one of the own, and nothing is ahead in any row.
  expect(importedNumberAhead([own, { ...imported, importedFrom: undefined }], 'RE', 2027)).toBeUndefined()
})
