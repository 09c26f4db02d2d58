import { beforeEach, expect, it } from 'vitest'
import { createEmptyState } from '@/data/createEmptyState'
import { type BankTransaction, bankTransactions } from '@/data/records/bankTransactions'
import { type Invoice, invoices } from '@/data/records/invoices'
import { addBankAccount, linkPayments, loadBankRecords } from '../banking'
import { patchProfile } from '../companies'
import { addContact } from '../contacts'
import { addRecord, getRecord, updateRecord } from '../records'
import { replaceAppState } from '../state'
import { netOf, paidContentsOf, payFromPayment, withPriceOfPayment } from './fromPayment'
import { createInvoice } from './newInvoice'

beforeEach(async () => {
  replaceAppState(createEmptyState())
  await loadBankRecords()
})

const receive = (amount: number, purposeText = 'Zwei Tage Kamera'): BankTransaction =>
  addRecord(bankTransactions, {
    accountId: addBankAccount({ displayName: 'Giro' }).id,
    userId: '',
    bookingDate: '2026-04-02',
    valueDate: null,
    amount,
    currency: 'EUR',
    counterparty: 'KRANICH  Film',
    counterpartyIban: null,
    purposeText,
    endToEndId: null,
    providerTxId: null,
    status: 'unmatched',
    source: 'csv',
    dedupHash: '',
    createdAt: '',
    updatedAt: '',
  })
const begin = async ({ id }: BankTransaction): Promise<Invoice> => {
  const answer = await createInvoice(`payment:${id}`)
  if (!('invoice' in answer)) throw new Error(answer.refusal)
  return answer.invoice
}
const finalize = async ({ id }: Invoice): Promise<Invoice | undefined> => {
  updateRecord(invoices, id, { status: 'finalized', invoiceNumber: 'RE-1' })
  await payFromPayment(id)
  return getRecord(invoices, id)
}

it.each([
  [1190, 19, 1000],
  [550, 19, 462.18],
  [107, 7, 100],
  [550, 0, 550],
])('finds the net price of %d with %d %% VAT, and asks for no cent more', (sum, rate, net) => {
  expect(netOf(sum, rate)).toBe(net)
})

it('makes an invoice of money that nobody had billed, which pays it, also where a cent is left', async () => {
  const contact = addContact({ name: 'Kranich Film', type: 'company' })
  const payment = receive(550)
  const draft = await begin(payment)
  expect(draft).toMatchObject({
    total: 549.99,
    leistungsdatumStart: null,
    customerSnapshot: { name: 'Kranich Film', contactId: contact.id },
    lineItems: [{ description: 'Zwei Tage Kamera', unitPrice: 462.18 }],
  })
  expect((await begin(payment)).id).toBe(draft.id)
  expect(await paidContentsOf(draft)).toEqual({ paidOn: '2026-04-02' })
  expect(await finalize(draft)).toMatchObject({ status: 'paid', paidAmount: 549.99, paidAt: '2026-04-02' })
  expect(getRecord(bankTransactions, payment.id)?.status).toBe('matched')
})

it('takes no VAT out of what an insurer pays for a broken lens', async () => {
  expect(await begin(receive(2400, 'Schaden-Nr. 27-4711, Objektiv'))).toMatchObject({
    total: 2400,
    taxAmount: 0,
  })
})

it('takes the whole sum for the price where the customer is billed without VAT', async () => {
  addContact({ name: 'Kranich Film', type: 'company', countryCode: 'AT', vat_id: 'ATU12345678' })
  expect(await begin(receive(550))).toMatchObject({ total: 550, taxTreatment: 'reverse_charge' })
})

it.each([
  ['no VAT', 'outside_eu', {}, 550],
  ['another rate', 'standard', { taxRate: 7 }, 514.02],
  ['a price of its own', 'standard', { taxRate: 7, unitPrice: 300 }, 300],
] as const)('still comes to the payment once the draft has %s', async (_, taxTreatment, fields, price) => {
  const draft = await begin(receive(550))
  const lineItems = draft.lineItems?.map((line) => ({ ...line, ...fields }))
  const edited = withPriceOfPayment(draft, { ...draft, taxTreatment, lineItems })
  expect(edited.lineItems).toMatchObject([{ unitPrice: price }])
})

it('takes the whole sum for the price where it came in the time of a small business', async () => {
  patchProfile({ financials: { vatChanges: [{ day: '2026-05-01', wasSmallBusiness: true }] } })
  expect(await begin(receive(550))).toMatchObject({ total: 550, taxTreatment: 'kleinunternehmer' })
})

it('pays with no more than others have left of the payment meanwhile', async () => {
  const payment = receive(1190)
  const draft = await begin(payment)
  const other = addRecord(invoices, { status: 'sent', total: 1000, currency: 'EUR' })
  linkPayments([
    { transactionId: payment.id, entityType: 'invoice', entityId: other.id, allocatedAmount: 1000 },
  ])
  expect(await paidContentsOf(draft)).toEqual({})
  expect(await finalize(draft)).toMatchObject({ status: 'partially_paid', paidAmount: 190 })
})
