/*
 * Works out from an invoice's kind and status which actions its row gets, without changing the
 * invoice. Imported records and credit notes return early with small sets of their own; other
 * invoices gather theirs from independent conditions.
 */
import { isImportedRecord } from '@/data/accounting/import/isImportedRecord'
import type { Invoice, InvoiceStatus } from '@/data/records/invoices'

export type InvoiceRowAction =
  | 'view'
  | 'download'
  | 'send'
  | 'markPaid'
  | 'duplicate'
  | 'makeRecurring'
  | 'relink'
  | 'createCreditNote'
  | 'storno'
  | 'delete'
  | 'deleteImported'

const open: readonly InvoiceStatus[] = ['finalized', 'sent', 'overdue', 'partially_paid']
const issued: readonly InvoiceStatus[] = [...open, 'paid', 'cancelled']

/** What the list offers for an invoice. */
export function invoiceRowActions(invoice: Invoice | null | undefined): ReadonlySet<InvoiceRowAction> {
  if (!invoice) return new Set()
  const { status = 'draft', isStorno, isCreditNote, cancelledByInvoiceId } = invoice
  // Stands before the check for credit notes, so an imported one gets this set too, whatever its
  // status.
  if (isImportedRecord(invoice)) return new Set(['view', 'download', 'deleteImported'])
  const isOneOf = (statuses: readonly InvoiceStatus[]) => statuses.includes(status)
  if (isCreditNote) {
    if (status === 'draft') return new Set(['delete'])
    return new Set(isOneOf(['finalized', 'sent', 'overdue', 'paid']) ? ['view', 'download', 'send'] : [])
  }
  // A part payment rules out "storno" but not a credit note: "partially_paid" is absent here,
  // while the next line takes it in through `open`.
  const isCancellable = !isStorno && isOneOf(['finalized', 'sent', 'overdue', 'paid'])
  const isCreditable = !isStorno && !cancelledByInvoiceId && isOneOf([...open, 'paid'])
  return new Set<InvoiceRowAction>([
    'duplicate',
    ...(status === 'cancelled' ? [] : (['makeRecurring', 'relink'] as const)),
    ...(isCreditable ? (['createCreditNote'] as const) : []),
    ...(isOneOf(issued) ? (['view', 'download'] as const) : []),
    ...(isOneOf(open) ? (['send', 'markPaid'] as const) : []),
    ...(isCancellable ? (['storno'] as const) : []),
    ...(status === 'draft' ? (['delete'] as const) : []),
  ])
}
