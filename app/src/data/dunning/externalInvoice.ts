import { roundMoney } from '@common/money'
import { isImportedRecord } from '@/data/accounting/import/isImportedRecord'
import { openAmountOf } from '@/data/invoices'
import type { Invoice } from '@/data/records/invoices'
import type { ExternalDunningInvoice } from '@/data/records/preference-sections/externalDunningInvoices'
import { stageOf } from './letters'

/** The same invoice among those that were taken over with the books of its program: payments are linked to that one. */
export const takenOverAs = (
  number: string | undefined,
  invoices: readonly Invoice[],
): Invoice | undefined => {
  const wanted = number?.trim()
  const isSame = (one: Invoice) => one.invoiceNumber === wanted && !one.deleted && isImportedRecord(one)
  return wanted ? invoices.find(isSame) : undefined
}

/**
 * What another program wrote, as the rules and the worklist take it. It is never stored as an invoice. `invoices` are those
 * of its company.
 */
export function asInvoice(external: ExternalDunningInvoice, invoices: readonly Invoice[] = []): Invoice {
  const { id, companyId, invoiceNumber, amountGross, currency, invoiceDate, dueDate, mahnungen } = external
  const { customerName, customerEmail, customerType, street, postalCode, city, countryCode } = external
  const customer = {
    name: customerName,
    email: customerEmail,
    customerType,
    street,
    postalCode,
    city,
    countryCode,
  }
  const total = amountGross ?? 0
  const known = takenOverAs(invoiceNumber, invoices)
  const open = known ? Math.min(total, openAmountOf(known, invoices)) : total
  const isPaid = external.paidAt || (total > 0 && !open)
  const invoice = {
    id,
    companyId,
    invoiceNumber,
    invoiceDate,
    dueDate,
    mahnungen,
    verzugStartDate: external.verzugStartDate,
    verzugStartDateOverrideReason: external.verzugStartDateOverrideReason,
    status: isPaid ? 'paid' : 'sent',
    total,
    ...(open < total && { paidAmount: roundMoney(total - open) }),
    currency: currency || 'EUR',
    customerSnapshot: customer,
  } as Invoice
  return { ...invoice, dunningStage: stageOf(invoice) + 1 }
}
