import { type MakeOptions, makeDocument, type PdfDocuments } from '@/data/pdf'
import { invoicePapers } from '@/data/records/invoicePapers'
import type { Invoice } from '@/data/records/invoices'
import { getIssuer } from '../companies'
import { getRecord, loadRecords } from '../records'
import { paperContentsOf } from './paperContents'

/** What the paper of an invoice is made from: frozen with its number, before that as things are now. */
export async function collectInvoicePaper(invoice: Invoice): Promise<PdfDocuments['invoice']> {
  await loadRecords(invoicePapers)
  const paper = getRecord(invoicePapers, invoice.id)
  const frozen = paper?.isFrozen ? paper.sourcePayload : undefined
  const logo = getIssuer(invoice).logo ?? undefined
  return { invoice, contents: frozen ?? paperContentsOf(invoice), ...(logo && { logo }) }
}

export async function makeInvoicePdf(invoice: Invoice, options?: MakeOptions): Promise<File> {
  const data = await collectInvoicePaper(invoice)
  const blob = await makeDocument('invoice', data.contents.language ?? 'de', data, options)
  return new File([blob], `${invoice.invoiceNumber ?? 'draft'}.pdf`, { type: 'application/pdf' })
}

export async function readInvoicePdf(invoice: Invoice, options?: MakeOptions): Promise<File> {
  return makeInvoicePdf(invoice, options)
}
