import { collectInvoicePaper, readInvoicePdf } from '@/core/invoices'
import { getRecords } from '@/core/records'
import { isImportedRecord } from '@/data/accounting/import/isImportedRecord'
import { buildInvoiceZipEntries, hasPdf, isIssued, writeInvoicesCsv } from '@/data/invoices'
import { endPdfWorkers, makeDocument, type PdfWorkers } from '@/data/pdf'
import type { Invoice } from '@/data/records/invoices'
import { projects } from '@/data/records/projects'
import { getLocale } from '@/i18n'
import { csvBlob } from '@/shared/utils/io/buildCsv'
import { createArchive } from '@/shared/utils/io/createArchive'

export interface ExportWork {
  signal: AbortSignal
  /** Called with the finished share, from 0 to 1. */
  onProgress: (done: number) => void
  /** Called for an imported invoice whose PDF only another device has. */
  onMissing: (invoice: Invoice) => void
}

const projectNames = () => new Map(getRecords(projects).map(({ id, name = '' }) => [id, name]))

export const exportCsv = (invoices: readonly Invoice[]): Blob =>
  csvBlob(writeInvoicesCsv(invoices, { linkedProjectNameById: projectNames(), locale: getLocale() }))

/** How many papers are made at once: the page keeps a core for itself. */
const atOnce = Math.min(6, Math.max(1, navigator.hardwareConcurrency - 2))

/** Makes the paper of each invoice, in their order. */
async function makePapers(
  invoices: readonly Invoice[],
  { signal, onProgress, onMissing }: ExportWork,
): Promise<Map<Invoice, Blob>> {
  const workers: PdfWorkers = []
  const papers = new Map<Invoice, Blob>()
  const waiting = invoices.filter(hasPdf)
  const count = waiting.length
  let done = 0
  const work = async () => {
    for (let invoice = waiting.shift(); invoice; invoice = waiting.shift()) {
      signal.throwIfAborted()
      try {
        papers.set(invoice, await readInvoicePdf(invoice, { signal, workers }))
      } catch (error) {
        if (!isImportedRecord(invoice)) throw error
        onMissing(invoice)
      }
      done += 1
      onProgress(done / count)
    }
  }
  try {
    await Promise.all(Array.from({ length: atOnce }, work))
  } finally {
    endPdfWorkers(workers)
  }
  return papers
}

/** The XML that software reads, where an invoice carries one. */
export async function readInvoiceXml(invoice: Invoice): Promise<string> {
  if (!isIssued(invoice) || isImportedRecord(invoice)) return ''
  const [paper, { missingForEInvoice }, { generateFacturXXml }] = await Promise.all([
    collectInvoicePaper(invoice),
    import('@/data/pdf/zugferd'),
    import('@/data/pdf/zugferd/generateFacturXXml'),
  ])
  return missingForEInvoice(invoice, paper.contents.seller).length ? '' : generateFacturXXml(paper)
}

/** An index with all papers, in a folder for each year. */
export async function exportZip(invoices: readonly Invoice[], work: ExportWork): Promise<Blob> {
  const papers = await makePapers(invoices, work)
  const entries = await buildInvoiceZipEntries(invoices, {
    linkedProjectNameById: projectNames(),
    locale: getLocale(),
    getPdfBlob: async (invoice) => papers.get(invoice),
    getFacturXXml: readInvoiceXml,
    signal: work.signal,
  })
  const archive = createArchive()
  for (const { path, content } of entries) {
    const isText = typeof content === 'string'
    // Spreadsheet programs need the mark to read umlauts.
    if (isText)
      archive.add(path, new TextEncoder().encode(path.endsWith('.csv') ? `\uFEFF${content}` : content))
    else await archive.addFile(path, content)
  }
  return archive.finish()
}

interface ListWords {
  title: string
  locale: string
  statusOf: (invoice: Invoice) => string
}

/** All papers in one file, behind a list of them. */
export async function exportOnePdf(
  invoices: readonly Invoice[],
  { title, locale, statusOf }: ListWords,
  work: ExportWork,
): Promise<Blob> {
  const papers = await makePapers(invoices, work)
  return makeDocument(
    'invoiceList',
    locale,
    {
      title,
      invoices: invoices.map((invoice) => ({
        number: invoice.invoiceNumber ?? '',
        date: invoice.invoiceDate ?? '',
        customer: invoice.customerSnapshot?.name ?? '',
        status: statusOf(invoice),
        total: invoice.total ?? 0,
        currency: invoice.currency ?? 'EUR',
      })),
      papers: invoices.flatMap((invoice) => papers.get(invoice) ?? []),
    },
    { signal: work.signal },
  )
}
