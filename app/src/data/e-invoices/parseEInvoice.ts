import { roundMoney } from '@common/money'
import type { EInvoiceDocument } from './eInvoiceDocument'
import { type EInvoiceFault, readEInvoice } from './readEInvoice'
import type { FileInput } from './readFile'

/** An invoice that was written elsewhere and is to be chased here. */
export interface DunningFields {
  invoiceNumber: string
  customerName: string
  customerEmail: string
  customerStreet: string
  customerPostalCode: string
  customerCity: string
  customerCountryCode: string
  amountGross: number
  currency: string
  /** The tax rate in percent: the one on most of the net. */
  taxRate: number
  invoiceDate: string
  dueDate: string
}

type Refusal = 'credit-note' | 'no-invoice-number' | EInvoiceFault

export type DunningReading =
  { ok: true; format: EInvoiceDocument['_format']; fields: DunningFields } | { ok: false; reason: Refusal }

const refused = (reason: Refusal): DunningReading => ({ ok: false, reason })

/** Reads whom an invoice asks for how much, and until when. */
export async function parseEInvoice(
  input: FileInput | null | undefined,
  { mimeType }: { mimeType?: string } = {},
): Promise<DunningReading> {
  const read = await readEInvoice(input, mimeType)
  if ('fault' in read) return refused(read.fault)
  const { document } = read
  if (document.documentType === 'credit_note') return refused('credit-note')
  if (!document.invoiceNumber) return refused('no-invoice-number')
  const { buyer, taxBreakdown, _format: format } = document
  const main = taxBreakdown.toSorted((one, other) => Math.abs(other.basis) - Math.abs(one.basis))[0]
  const fields: DunningFields = {
    invoiceNumber: document.invoiceNumber,
    customerName: buyer.name ?? '',
    customerEmail: buyer.email ?? '',
    customerStreet: buyer.street ?? '',
    customerPostalCode: buyer.postalCode ?? '',
    customerCity: buyer.city ?? '',
    customerCountryCode: buyer.countryCode ?? '',
    // What was paid in advance is nothing to chase, nor the income tax that Spanish customers withhold.
    amountGross: format === 'cii' ? roundMoney(document.grandTotal - document.prepaid) : document.duePayable,
    currency: document.currency.toUpperCase(),
    taxRate: main?.ratePercent ?? 0,
    invoiceDate: document.issueDate ?? '',
    dueDate: document.dueDate ?? '',
  }
  return { ok: true, format, fields }
}
