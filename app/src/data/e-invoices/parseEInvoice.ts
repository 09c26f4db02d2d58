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

type Refusal = 'credit-note' | 'no-invoice-number' | 'not-ours' | EInvoiceFault

export type DunningReading =
  | {
      ok: true
      format: EInvoiceDocument['_format']
      fields: DunningFields
      /** What further invoices of the same file say. */
      others?: readonly DunningFields[]
    }
  | { ok: false; reason: Refusal }

interface Options {
  mimeType?: string
  /** Tells own invoices from those that somebody else wrote; without it all are own ones. */
  isOurs?: (document: EInvoiceDocument) => boolean
}

const refused = (reason: Refusal): DunningReading => ({ ok: false, reason })

/** Reads whom each invoice of a file asks for how much, and until when. */
export async function parseEInvoice(
  input: FileInput | null | undefined,
  { mimeType, isOurs = () => true }: Options = {},
): Promise<DunningReading> {
  const read = await readEInvoice(input, mimeType)
  if ('fault' in read) return refused(read.fault)
  const readings = [read.document, ...read.others].map((document) => readToChase(document, isOurs))
  const [first, ...others] = readings.filter((reading) => reading.ok)
  if (!first) return readings[0] ?? refused('parse-failed')
  return { ...first, ...(others.length > 0 && { others: others.map(({ fields }) => fields) }) }
}

function readToChase(
  document: EInvoiceDocument,
  isOurs: (document: EInvoiceDocument) => boolean,
): DunningReading {
  if (!isOurs(document)) return refused('not-ours')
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
