/*
 * Works out which actions an invoice allows, from its status, kind and origin and from what the
 * open window knows. A few shared conditions are computed first, and each answer combines some of
 * them. An imported record allows the download and nothing else, since the other answers all need
 * `isOurs`.
 */
import { isImportedRecord } from '@/data/accounting/import/isImportedRecord'
import type { Invoice } from '@/data/records/invoices'
import { canTransition, isIssued } from './statuses'

interface Situation extends Pick<Invoice, 'status' | 'isStorno' | 'isCreditNote' | 'importedFrom' | 'total'> {
  /** This window has the invoice open for editing. */
  isLockHolder?: boolean
  /** Unknown where it is missing. */
  lineItemCount?: number
  hasCreditSettlement?: boolean
}

/** What may be done with an open invoice. */
export function invoiceActionPermissions({
  status,
  isStorno = false,
  isCreditNote = false,
  importedFrom,
  total,
  isLockHolder = false,
  lineItemCount,
  hasCreditSettlement = false,
}: Situation) {
  const isOurs = !isImportedRecord({ importedFrom })
  const isOneOf = (...statuses: Invoice['status'][]) => isOurs && statuses.includes(status)
  const isFrozen = !!status && isIssued({ status })
  // A count that is not known passes; a known 0 blocks finalising.
  const isReady = isOurs && isLockHolder && lineItemCount !== 0
  // A missing total does not block finalising either. A known one has to be above 0 for an invoice
  // and below 0 for a credit note, so 0 blocks both.
  return {
    canFinalize:
      isReady && !isCreditNote && canTransition(status, 'finalized') && (total === undefined || total > 0),
    canFinalizeCreditNote:
      isReady && isCreditNote && status === 'draft' && (total === undefined || total < 0),
    canSend: isOneOf('finalized', 'overdue', 'sent', 'partially_paid'),
    canDownload: !isOurs || isFrozen,
    canStorno: isOurs && !isCreditNote && !isStorno && canTransition(status, 'cancelled'),
    canIssueMahnung: !isStorno && !isCreditNote && isOneOf('finalized', 'sent', 'overdue', 'partially_paid'),
    canSettleCreditNote: isCreditNote && !hasCreditSettlement && isOneOf('finalized', 'sent', 'overdue'),
    canCancel: isOurs && isLockHolder && !isFrozen,
  }
}
