/*
 * Turns invoices into a CSV table, and into the list of entries for an archive that holds this
 * table and the papers of each invoice. One record of column readers supplies both the headings
 * and the cells, so the two can't drift apart. The archive takes the invoices one after another
 * and waits for their papers, so entries keep the order of the input and progress rises by one.
 */
import { computeTotals } from '@common/sales/totals'
import type { Invoice } from '@/data/records/invoices'
import { freeName } from '@/shared/utils/freeName'
import { buildCsv, spreadsheetForm } from '@/shared/utils/io/buildCsv'
import { toSafeFileName } from '@/shared/utils/io/fileName'

type ProjectNames = ReadonlyMap<string, string>

/**
 * Two decimals, so 95 becomes "95.00"; what is no finite number gives an empty cell instead of
 * "NaN".
 */
const sum = (amount: unknown): string =>
  typeof amount === 'number' && Number.isFinite(amount) ? amount.toFixed(2) : ''

type Figure = ReturnType<typeof spreadsheetForm>['figure']

/** "19%: 95.00; 7%: 7.00", the highest rate first; nothing where no tax is charged. */
export const vatBreakdown = (invoice: Invoice, figure: Figure = String): string =>
  computeTotals(invoice)
    .perRate.filter(({ taxAmount }) => taxAmount !== 0)
    .sort((one, other) => other.rate - one.rate)
    .map(({ rate, taxAmount }) => `${figure(rate)}%: ${figure(sum(taxAmount))}`)
    .join('; ')

type Column = (invoice: Invoice, projects: ProjectNames, figure: Figure) => unknown

/**
 * Each key is a heading, and the order here is the order in the file. A new column needs an entry
 * here and nothing else.
 */
const columns: Readonly<Record<string, Column>> = {
  invoiceNumber: ({ invoiceNumber }) => invoiceNumber,
  status: ({ status }) => status,
  customerName: ({ customerSnapshot }) => customerSnapshot?.name,
  customerEmail: ({ customerSnapshot }) => customerSnapshot?.email,
  invoiceDate: ({ invoiceDate }) => invoiceDate,
  dueDate: ({ dueDate }) => dueDate,
  paidAt: ({ paidAt }) => paidAt,
  subtotal: ({ subtotal }, _, figure) => figure(sum(subtotal)),
  taxAmount: ({ taxAmount }, _, figure) => figure(sum(taxAmount)),
  total: ({ total }, _, figure) => figure(sum(total)),
  currency: ({ currency }) => currency,
  taxTreatment: ({ taxTreatment }) => taxTreatment,
  vatBreakdown: (invoice, _, figure) => vatBreakdown(invoice, figure),
  // The name in the map wins; the snapshot on the invoice stands in where the map has no entry, as
  // with the empty default map.
  linkedProjectName: ({ linkedProjectId, linkedSourceNameSnapshot }, projects) =>
    projects.get(linkedProjectId ?? '') ?? linkedSourceNameSnapshot,
  // The import splits this cell at the commas again.
  tags: ({ tags }) => tags?.join(','),
}

interface ExportOptions {
  linkedProjectNameById?: ProjectNames
  /** The language of the spreadsheet program. */
  locale?: string
}

export const writeInvoicesCsv = (
  invoices: readonly Invoice[],
  { linkedProjectNameById = new Map(), locale }: ExportOptions = {},
): string => {
  const { separator, figure } = spreadsheetForm(locale)
  return buildCsv(
    Object.keys(columns),
    invoices.map((invoice) =>
      Object.values(columns).map((read) => read(invoice, linkedProjectNameById, figure)),
    ),
    { separator },
  )
}

export interface ZipEntry {
  path: string
  content: string | Blob
}

interface ZipSources extends ExportOptions {
  getPdfBlob?: (invoice: Invoice) => Promise<Blob | null | undefined>
  getFacturXXml?: (invoice: Invoice) => Promise<string | null | undefined>
  /** Called after each invoice. */
  onProgress?: (done: number) => void
  signal?: AbortSignal
}

/** An index, and a folder for each year with the papers. What an invoice doesn't have is left out. */
export async function buildInvoiceZipEntries(
  invoices: readonly Invoice[],
  { getPdfBlob, getFacturXXml, onProgress, signal, ...options }: ZipSources = {},
): Promise<ZipEntry[]> {
  const entries: ZipEntry[] = [{ path: 'index.csv', content: writeInvoicesCsv(invoices, options) }]
  const taken = new Set<string>()
  for (const [index, invoice] of invoices.entries()) {
    // Checked before each invoice: an abort rejects the whole call, and the entries gathered so
    // far are not returned.
    signal?.throwIfAborted()
    const { invoiceNumber, invoiceDate, createdAt, customerSnapshot } = invoice
    // "2026-02-01" gives "2026"; the creation date counts only where there is no invoice date.
    const folder = (invoiceDate || createdAt || '').slice(0, 4) || 'undated'
    // Neither a number nor a name may open folders of its own, and two drafts may be for one customer.
    const name = freeName(
      `${folder}/${toSafeFileName(invoiceNumber || `draft ${customerSnapshot?.name ?? ''}`.trim())}`,
      taken,
    )
    // Reserved even if no paper follows, so a second "2026/draft" becomes "2026/draft 2".
    taken.add(name)
    const pdf = await getPdfBlob?.(invoice)
    if (pdf) entries.push({ path: `${name}.pdf`, content: pdf })
    const xml = await getFacturXXml?.(invoice)
    // An empty string counts as no XML, just like null.
    if (xml) entries.push({ path: `${name}-factur-x.xml`, content: xml })
    onProgress?.(index + 1)
  }
  return entries
}
