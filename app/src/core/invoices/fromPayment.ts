import { roundMoney } from '@common/money'
import { computeTotals } from '@common/sales/totals'
import { isForDamage, linksByLine, restOf } from '@/data/banking'
import type { Issuer } from '@/data/companies'
import { plainName } from '@/data/contacts'
import { customerSnapshotFromContact, isIssued, openAmountOf, usualTreatment } from '@/data/invoices'
import { bankTransactionLinks } from '@/data/records/bankTransactionLinks'
import { type BankTransaction, bankTransactions } from '@/data/records/bankTransactions'
import type { InvoicePayload } from '@/data/records/invoicePapers'
import { type CustomerSnapshot, type Invoice, invoices } from '@/data/records/invoices'
import { generateId } from '@/shared/utils/generateId'
import { getStandingLinks, linkPayments, loadBankRecords } from '../banking'
import { getIssuerOfWork } from '../companies'
import { findContact, getContacts } from '../contacts'
import { getLoaded, getRecord, inOneStep, updateRecord } from '../records'

/** How much of a payment belongs to no document. */
const restOfPayment = (line: BankTransaction): number =>
  restOf(line, linksByLine(getStandingLinks()).get(line.id) ?? [])

/** The same by its id; 0 once it is gone. */
export function leftOfPayment(id: string): number {
  const line = getRecord(bankTransactions, id)
  return line ? restOfPayment(line) : 0
}

/** The customer whose invoice somebody has paid from this account before. */
function customerBehind(iban: string | null): CustomerSnapshot | undefined {
  if (!iban) return undefined
  const payments = new Set(
    getLoaded(bankTransactions).flatMap((line) => (line.counterpartyIban === iban ? line.id : [])),
  )
  const link = getLoaded(bankTransactionLinks).findLast(
    ({ transactionId, entityType }) => entityType !== 'expense' && payments.has(transactionId),
  )
  return link && getRecord(invoices, link.entityId)?.customerSnapshot
}

function customerOf({ counterparty, counterpartyIban }: BankTransaction, issuer: Issuer): CustomerSnapshot {
  const before = customerBehind(counterpartyIban)
  const contact =
    findContact(before?.contactId) ??
    getContacts().find(({ name }) => !!counterparty && plainName(name) === plainName(counterparty))
  if (contact) return customerSnapshotFromContact(contact, getContacts(), issuer)
  return before ?? { name: counterparty ?? '', customerLanguage: issuer.language }
}

/**
 * The net price that comes to a sum with its VAT. One sum in six has none: then it is the one that comes to a cent less, as
 * nobody can pay more than came.
 */
export function netOf(sum: number, taxRate: number): number {
  const about = roundMoney(sum / (1 + taxRate / 100))
  const totalOf = (unitPrice: number) =>
    computeTotals({ lineItems: [{ quantity: 1, unitPrice, taxRate }], taxTreatment: 'standard' }).total
  const fitting = [0.01, 0, -0.01].map((cent) => roundMoney(about + cent)).find((net) => totalOf(net) <= sum)
  return fitting ?? about
}

/** What an invoice says for money that came before it. The day of its service is asked for: a payment doesn't know it. */
export async function fieldsOfPayment(id: string): Promise<Partial<Invoice> | undefined> {
  await loadBankRecords()
  const line = getRecord(bankTransactions, id)
  if (!line || line.amount <= 0) return undefined
  // Most is paid once it is done.
  const issuer = getIssuerOfWork({ occurredAt: line.bookingDate })
  const customerSnapshot = customerOf(line, issuer)
  // The price follows from the tax, so nobody can leave that for later.
  const taxTreatment =
    issuer.taxTreatment === 'standard' ? usualTreatment({ customerSnapshot }, issuer) : issuer.taxTreatment
  const taxRate = taxTreatment === 'standard' && !isForDamage(line) ? issuer.taxRate : 0
  return {
    customerSnapshot,
    taxTreatment,
    currency: line.currency || 'EUR',
    paymentId: id,
    lineItems: [
      {
        id: generateId(),
        position: 1,
        kind: 'freeform',
        description: line.purposeText ?? '',
        quantity: 1,
        unit: 'flat',
        unitPrice: netOf(restOfPayment(line), taxRate),
        taxRate,
      },
    ],
  }
}

const chargedRateOf = ({ taxTreatment = 'standard', lineItems }: Invoice): number =>
  taxTreatment === 'standard' ? (lineItems?.[0]?.taxRate ?? 0) : 0

/**
 * A draft after an edit of its tax: its price still comes to the payment from which it was made, unless somebody has typed
 * another price or more lines.
 */
export function withPriceOfPayment(before: Invoice, after: Invoice): Invoice {
  const payment = after.paymentId && getRecord(bankTransactions, after.paymentId)
  const [line, ...others] = after.lineItems ?? []
  if (!payment || !line || others.length) return after
  const sum = restOfPayment(payment)
  const price = netOf(sum, chargedRateOf(before))
  const isUntouched = line.unitPrice === price && before.lineItems?.[0]?.unitPrice === price
  return isUntouched
    ? { ...after, lineItems: [{ ...line, unitPrice: netOf(sum, chargedRateOf(after)) }] }
    : after
}

/** What the paper of a draft says of the payment from which it was made: nothing, unless that covers the whole sum. */
export async function paidContentsOf(draft: Invoice): Promise<Pick<InvoicePayload, 'paidOn'>> {
  if (!draft.paymentId) return {}
  await loadBankRecords()
  const line = getRecord(bankTransactions, draft.paymentId)
  const isSameCurrency = (line?.currency || 'EUR') === (draft.currency || 'EUR')
  return line && isSameCurrency && restOfPayment(line) >= (draft.total ?? 0)
    ? { paidOn: line.bookingDate }
    : {}
}

/** Pays an invoice with the payment from which it was made, or with what others have left of that. Once: links can go. */
export async function payFromPayment(id: string): Promise<void> {
  if (!getRecord(invoices, id)?.paymentId) return
  await loadBankRecords()
  const invoice = getRecord(invoices, id)
  if (!invoice?.paymentId || !isIssued(invoice)) return
  const line = getRecord(bankTransactions, invoice.paymentId)
  const allocatedAmount = line ? Math.min(restOfPayment(line), openAmountOf(invoice, getLoaded(invoices))) : 0
  inOneStep(
    () => {
      updateRecord(invoices, id, { paymentId: null })
      if (line && allocatedAmount > 0)
        linkPayments([{ transactionId: line.id, entityType: 'invoice', entityId: id, allocatedAmount }])
    },
    { isAutomatic: true },
  )
}
