import { roundMoney } from '@common/money'
import type { Issuer } from '@/data/companies'
import { treatmentOfUntaxed } from '@/data/invoices'
import type { Contact } from '@/data/records/contacts'
import type { Invoice, InvoiceStatus } from '@/data/records/invoices'
import { currencyCode } from '@/shared/utils/parseAmount'
import { stableId } from '@/shared/utils/stableId'
import { type Cells, createCells, type Row } from './cells'
import type { SevdeskMapping } from './columns'
import { contactsByNumber, customerOf } from './customers'
import {
  type ImportedStatus,
  impliedRate,
  inferImportedInvoiceStatus,
  type StatusReason,
  type Totals,
  totalsOfRow,
} from './invoiceStatus'
import type { SevdeskTable } from './parseSevdeskCsv'
import { createReading, type ImportContext, type Reading, type WarningReason } from './reading'

interface Books extends ImportContext {
  contacts: readonly Contact[]
  /** The invoices of the same company. */
  invoices: readonly Invoice[]
  seller: Pick<Issuer, 'countryCode' | 'vatStatus'>
}

/** Two devices that import the same file make the same records. */
export const importedId = (kind: string, { ownerUid }: ImportContext, ...parts: readonly unknown[]): string =>
  stableId(['sevdesk', kind, ownerUid, ...parts].join(' '))

interface Reversals {
  /** The invoice that each cancellation takes back, by number. */
  cancelled: ReadonlyMap<string, string>
  /** The invoice of which each credit note takes back a part. */
  credited: ReadonlyMap<string, string>
  /** What all credit notes have taken of each invoice: below 0. */
  creditOf: ReadonlyMap<string, number>
}

/** Which invoices of the file its amounts below 0 belong to: a column says so, or their text. */
function readReversals(rows: readonly Row[], { text, amount }: Cells): Reversals {
  const sumOf = (row: Row) => amount(row, 'gross') ?? amount(row, 'net') ?? 0
  const sums = new Map(rows.map((row) => [text(row, 'number'), sumOf(row)]))
  const cancelled = new Map<string, string>()
  const credited = new Map<string, string>()
  const creditOf = new Map<string, number>()
  for (const row of rows) {
    const sum = sumOf(row)
    if (sum >= 0) continue
    const own = text(row, 'number')
    const said = ['cancels', 'subject', 'description'].map((field) => text(row, field)).join(' ')
    const named = said.split(/[\s,;:()"']+/).map((word) => word.replace(/\.$/, ''))
    const original = named.find((word) => word && word !== own && sums.has(word))
    if (!original) continue
    const isPart = roundMoney((sums.get(original) ?? 0) + sum) > 0
    if (isPart) creditOf.set(original, roundMoney((creditOf.get(original) ?? 0) + sum))
    const found = isPart ? credited : cancelled
    found.set(own, original)
  }
  return { cancelled, credited, creditOf }
}

/** One line stands for the whole invoice: exports have no others. */
const summaryLine = (id: string, description: string, { net, tax }: Totals) => ({
  id: stableId(`${id} line`),
  position: 1,
  kind: 'freeform' as const,
  description,
  quantity: 1,
  unit: 'pcs',
  unitPrice: net,
  taxRate: impliedRate({ net, tax }),
  lineNet: net,
})

const nameOf = (row: Row, { text }: Cells) => text(row, 'customerName') || text(row, 'recipientAddress')

/** What an invoice of the file says by itself. */
interface Head {
  number: string
  invoiceDate: string
  paidDate: string | null
  openAmount: number | null
  totals: Totals
  /** What its customer owes, less what credit notes have taken of it. */
  owed: number
  status: ImportedStatus
  reason: StatusReason
}

/** The head of an invoice, or why the books can't have it. */
function readHead(
  row: Row,
  cells: Cells,
  isCancelledByStorno: boolean,
  credit = 0,
): Head | { name: string; reason: WarningReason } {
  const { text, day, amount } = cells
  const number = text(row, 'number')
  const invoiceDate = day(row, 'date')
  const paidDate = day(row, 'paidDate')
  const openAmount = amount(row, 'openAmount')
  const totals = totalsOfRow(row, cells)
  const owed = totals && roundMoney(totals.gross + credit)
  const signals = { gross: owed, openAmount, paidDate, isCancelledByStorno }
  const told = inferImportedInvoiceStatus({ ...signals, statusCell: text(row, 'status') })
  const byAmounts = inferImportedInvoiceStatus(signals)
  // A status such as "open" or "reminded" says nothing of a part that was paid.
  const isTold = told.status !== 'sent' || byAmounts.status !== 'partially_paid'
  const { status, reason } = isTold ? told : byAmounts
  const name = number || text(row, 'subject') || nameOf(row, cells)
  if (!status) return { name, reason: 'draft' }
  if (!number) return { name, reason: 'no-number' }
  if (!invoiceDate) return { name, reason: 'no-date' }
  if (!totals || owed === null) return { name, reason: 'no-amount' }
  return { number, invoiceDate, paidDate, openAmount, totals, owed, status, reason }
}

/** How much of an invoice has come in. */
function paidAmountOf(status: InvoiceStatus, { owed, openAmount }: Head): number {
  if (status === 'paid') return owed
  return status === 'partially_paid' ? roundMoney(owed - (openAmount ?? 0)) : 0
}

/** Issued invoices of an export, with the numbers, days and amounts that they have always had. */
export function* readInvoices(
  table: SevdeskTable,
  mapping: SevdeskMapping,
  books: Books,
): Generator<void, Reading<Invoice>> {
  const cells = createCells(table, mapping)
  const { text, day } = cells
  const { warn, count, skip, add, end } = createReading<Invoice>()
  const byNumber = contactsByNumber(books.contacts)
  const { cancelled, credited, creditOf } = readReversals(table.rows, cells)
  const cancelledBy = new Map([...cancelled].map(([storno, original]) => [original, storno]))
  const paidOn = new Map(table.rows.map((row) => [text(row, 'number'), day(row, 'paidDate')]))
  const known = new Map(
    books.invoices.flatMap(({ id, invoiceNumber, deleted }) =>
      invoiceNumber && !deleted ? [[invoiceNumber, id]] : [],
    ),
  )
  const idOf = (number: string) => known.get(number) ?? importedId('invoice', books, number)
  /** What ties a cancellation, a credit note, and what they take back. */
  const reversalOf = ({ number, invoiceDate, paidDate, totals }: Head): Partial<Invoice> => {
    const credits = credited.get(number)
    const cancels = cancelled.get(number)
    const reversal = cancelledBy.get(number)
    return {
      ...(totals.gross < 0 &&
        !credits && { isStorno: true, cancelsInvoiceId: cancels ? idOf(cancels) : null }),
      ...(credits && {
        isCreditNote: true,
        creditsInvoiceId: idOf(credits),
        creditSettlement: {
          kind: (paidOn.get(credits) ?? invoiceDate) < invoiceDate ? 'refund' : 'offset',
          settledAt: paidDate ?? invoiceDate,
        },
      }),
      ...(reversal && { cancelledByInvoiceId: idOf(reversal) }),
    }
  }
  const seen = new Set(known.keys())
  for (const row of table.rows) {
    yield
    const ownNumber = text(row, 'number')
    const head = readHead(row, cells, cancelledBy.has(ownNumber), creditOf.get(ownNumber))
    if ('name' in head) {
      warn(head.reason, head.name)
      continue
    }
    const { number, invoiceDate, paidDate, openAmount, totals, status: told, reason } = head
    count(invoiceDate, totals.gross)
    if (seen.has(number)) {
      skip()
      continue
    }
    seen.add(number)
    const reversal = reversalOf(head)
    const { isCreditNote } = reversal
    const lacksOpen = told === 'partially_paid' && openAmount === null
    // Nobody can settle what was imported: a credit note has been, or makes less of its invoice.
    const standing = isCreditNote ? 'paid' : lacksOpen ? 'sent' : told
    const status = reversal.isStorno || reversal.cancelledByInvoiceId ? 'cancelled' : standing
    const { resolved, snapshot } = customerOf(row, cells, byNumber, books.seller.countryCode)
    if (!resolved) warn('customer-unresolved', number)
    if (lacksOpen) warn('partial-without-open-amount', number)
    if (totals.differs) warn('totals-differ', number)
    if (status === 'paid' && !paidDate && !isCreditNote) warn('paid-date-unknown', number)
    const id = idOf(number)
    const paidAt = paidDate ?? (status === 'paid' ? invoiceDate : null)
    const serviceDate = day(row, 'serviceDate')
    const subject = text(row, 'subject') || text(row, 'description') || number
    add({
      id,
      ownerUid: books.ownerUid,
      invoiceNumber: number,
      status,
      invoiceDate,
      statusHistory: [{ id: stableId(`${id} ${status}`), status, at: paidAt ?? invoiceDate, note: reason }],
      createdAt: books.now,
      updatedAt: books.now,
      finalizedAt: invoiceDate,
      sentAt: invoiceDate,
      paidAt,
      paidAmount: paidAmountOf(status, head),
      dueDate: day(row, 'dueDate'),
      paymentTermsPreset: 'custom',
      leistungsdatumStart: serviceDate,
      customerSnapshot: snapshot,
      taxTreatment: totals.tax
        ? 'standard'
        : treatmentOfUntaxed({ customerSnapshot: snapshot }, books.seller, serviceDate ?? invoiceDate),
      currency: currencyCode(text(row, 'currency')) || 'EUR',
      lineItems: [summaryLine(id, subject, totals)],
      subtotal: totals.net,
      taxAmount: totals.tax,
      total: totals.gross,
      tags: [],
      notes: null,
      ...reversal,
      importedFrom: 'sevdesk',
      importBatchId: books.batchId,
    })
  }
  return end()
}
