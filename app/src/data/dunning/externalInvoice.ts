import type { Invoice } from '@/data/records/invoices'
import type { ExternalDunningInvoice } from '@/data/records/preference-sections/externalDunningInvoices'
import { stageOf } from './letters'

/** What another program wrote, as the rules and the worklist take it. It is never stored as an invoice. */
export function asInvoice(external: ExternalDunningInvoice): Invoice {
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
  const invoice = {
    id,
    companyId,
    invoiceNumber,
    invoiceDate,
    dueDate,
    mahnungen,
    verzugStartDate: external.verzugStartDate,
    verzugStartDateOverrideReason: external.verzugStartDateOverrideReason,
    status: external.paidAt ? 'paid' : 'sent',
    total: amountGross ?? 0,
    currency: currency || 'EUR',
    customerSnapshot: customer,
  } as Invoice
  return { ...invoice, dunningStage: stageOf(invoice) + 1 }
}
