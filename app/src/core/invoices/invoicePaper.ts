import { isImportedRecord } from '@/data/accounting/import/isImportedRecord'
import { isIssued } from '@/data/invoices'
import { keepFirstPaper, readFirstPaper } from '@/data/invoices/services/firstPapers'
import { type MakeOptions, makeDocument, type PdfDocuments } from '@/data/pdf'
import { freezeRenderedTemplate, type RenderedTemplate } from '@/data/pdf-templates'
import { type InvoicePayload, invoicePapers } from '@/data/records/invoicePapers'
import { type Invoice, invoices } from '@/data/records/invoices'
import { computeHash } from '@/data/sync/rows/computeHash'
import { readStoredFile, writePrivateFile } from '@/shared/services/privateFiles'
import { nowIso } from '@/shared/utils/plain'
import { getIssuer } from '../companies'
import { getLayoutTemplate } from '../pdf-templates'
import { addRecord, getRecord, inOneStep, loadRecords, updateRecord } from '../records'
import { whenSaved } from '../state'
import { paidContentsOf } from './fromPayment'
import { paperContentsOf } from './paperContents'

const logoPlace = (hash: string) => `invoices/logos/${hash}`

/** The logo as it was when the paper was closed, as a data address. */
export async function logoOf(
  invoice: Pick<Invoice, 'companyId'>,
  frozen: InvoicePayload | undefined,
): Promise<string | undefined> {
  const current = getIssuer(invoice).logo ?? undefined
  if (!frozen) return current
  if (!frozen.logo) return undefined
  if (current && frozen.logo === (await computeHash(current))) return current
  return (await readStoredFile(logoPlace(frozen.logo)))?.text()
}

/** What the paper of an invoice is made from: frozen with its number, before that as things are now. */
export async function collectInvoicePaper(invoice: Invoice): Promise<PdfDocuments['invoice']> {
  await loadRecords(invoicePapers)
  const paper = getRecord(invoicePapers, invoice.id)
  const frozen = paper?.isFrozen ? paper.sourcePayload : undefined
  const logo = await logoOf(invoice, frozen)
  const { renderedTemplateSnapshot } = (frozen && paper) || {}
  const printed = { ...invoice, renderedTemplateSnapshot }
  const layout = getLayoutTemplate(printed, 'invoice')
  // A draft looks as its paper will. Papers that went out without frozen contents stay as their readers know them.
  const contents = frozen ?? {
    ...paperContentsOf(invoice),
    ...(await paidContentsOf(invoice)),
    ...(isIssued(invoice) && { lawOf: undefined }),
    hasSharedHead: !isIssued(invoice),
    deductsBelow: !isIssued(invoice),
  }
  return { invoice, contents, layout, ...(logo && { logo }) }
}

/** The layout with which the business prints now, to be kept with an invoice. Nothing where it is the standard one. */
export const freezeLayout = ({ companyId }: Invoice): RenderedTemplate =>
  freezeRenderedTemplate({}, getLayoutTemplate({ companyId: companyId ?? null }, 'invoice'), nowIso())

/** Of the logo frozen contents hold the hash alone: each invoice would weigh 30 kB otherwise. */
export async function withLogo(contents: InvoicePayload, invoice: Invoice): Promise<InvoicePayload> {
  const { logo } = getIssuer(invoice)
  if (!logo) return contents
  const hash = await computeHash(logo)
  await writePrivateFile(logoPlace(hash), new Blob([logo]))
  return { ...contents, logo: hash }
}

/** The contents that will be frozen. */
export const freezeContents = async (invoice: Invoice): Promise<InvoicePayload> =>
  withLogo(
    {
      ...paperContentsOf(invoice),
      ...(await paidContentsOf(invoice)),
      namesEInvoice: true,
      hasSharedHead: true,
      deductsBelow: true,
    },
    invoice,
  )

const fileOf = (blob: Blob, { invoiceNumber }: Invoice, language = 'de'): File =>
  new File([blob], `${invoiceNumber ?? (language === 'en' ? 'invoice' : 'rechnung')}.pdf`, {
    type: 'application/pdf',
  })

/** Stands for the number of a draft: all numbers have this form. */
const standIn = '0000-0000'

/** Makes the paper of a draft as it will be with its number: what can't be printed should spend none. */
export async function tryInvoicePaper(draft: Invoice): Promise<void> {
  const data = await collectInvoicePaper(draft)
  const invoice: Invoice = { ...draft, status: 'finalized', invoiceNumber: standIn }
  await makeDocument('invoice', data.contents.language ?? 'de', { ...data, invoice })
}

async function makeInvoicePdf(invoice: Invoice, options?: MakeOptions): Promise<File> {
  const data = await collectInvoicePaper(invoice)
  const { language = 'de' } = data.contents
  return fileOf(await makeDocument('invoice', language, data, options), invoice, language)
}

/** The PDF that an invoice got with its number, the same one ever after. Of a draft, as it would be now. */
export async function readInvoicePdf(invoice: Invoice, options?: MakeOptions): Promise<File> {
  const first = isIssued(invoice) ? await readFirstPaper(invoice.id).catch(() => null) : null
  if (first) return fileOf(first, invoice)
  // One that is made here would pass for what the customer got.
  if (isImportedRecord(invoice)) throw new Error('The paper of an imported invoice is not on this device')
  return makeInvoicePdf(invoice, options)
}

const lacksPaper = (invoice: Invoice | undefined): invoice is Invoice =>
  !!invoice && isIssued(invoice) && !invoice.pdfFileId && !isImportedRecord(invoice)

/** Makes and keeps the PDF of an invoice that has just got its number. Cancellations have no frozen contents before. */
export async function keepInvoicePdf(id: string): Promise<void> {
  await loadRecords(invoicePapers)
  const invoice = getRecord(invoices, id)
  if (!lacksPaper(invoice)) return
  if (!getRecord(invoicePapers, id)?.isFrozen) {
    const sourcePayload = await freezeContents(invoice)
    const { renderedTemplateSnapshot = null, renderedTemplateId = null } = freezeLayout(invoice)
    inOneStep(() => {
      const paper = { sourcePayload, renderedTemplateSnapshot, isFrozen: true }
      if (renderedTemplateId) updateRecord(invoices, id, { renderedTemplateId }, { isAutomatic: true })
      if (getRecord(invoicePapers, id)) updateRecord(invoicePapers, id, paper, { isAutomatic: true })
      else addRecord(invoicePapers, { id, ...paper }, { isAutomatic: true })
    })
    await whenSaved()
  }
  const pdfFileId = await keepFirstPaper(id, await readInvoicePdf(invoice))
  updateRecord(invoices, id, { pdfFileId }, { isAutomatic: true })
}
