import { isSettledByCredit } from '@/data/invoices'
import type { Invoice, InvoiceStatus as StatusName } from '@/data/records/invoices'
import { useTranslation } from '@/i18n'
import { Status, type StatusLevel } from '..'

const levels: Readonly<Record<StatusName, StatusLevel>> = {
  draft: 'ring',
  pending: 'half',
  finalized: 'half',
  sent: 'half',
  overdue: 'half',
  partially_paid: 'half',
  paid: 'full',
  cancelled: 'struck',
}

/** What an invoice's status is called. */
export function useInvoiceStatusName() {
  const { t } = useTranslation()
  const names: Readonly<Record<StatusName, string>> = {
    draft: t('invoices.status.draft', 'Draft'),
    pending: t('invoices.status.pending', 'Waiting for its number'),
    finalized: t('invoices.status.finalized', 'Finalized'),
    sent: t('invoices.status.sent', 'Sent'),
    overdue: t('invoices.status.overdue', 'Overdue'),
    partially_paid: t('invoices.status.partiallyPaid', 'Partially paid'),
    paid: t('invoices.status.paid', 'Paid'),
    cancelled: t('invoices.status.cancelled', 'Canceled'),
  }
  return (status: StatusName = 'draft'): string => names[status] ?? status
}

/** How far an invoice has come, in words; `lateBy` is that of `daysLate`, and `open` what is still to be paid. */
export function useInvoiceStatusText() {
  const { t, tPlural } = useTranslation()
  const nameOf = useInvoiceStatusName()
  return (invoice: Invoice, lateBy = 0, open?: number): string => {
    const { status = 'draft', isStorno, isCreditNote } = invoice
    if (lateBy > 0)
      return tPlural('invoices.status.late', lateBy, { one: '{count} day late', other: '{count} days late' })
    if (isStorno && status !== 'draft') return t('invoices.status.storno', 'Storno')
    return (isCreditNote && status === 'paid') || isSettledByCredit(invoice, open)
      ? t('invoices.status.settled', 'Settled')
      : nameOf(status)
  }
}

interface InvoiceStatusProps {
  invoice: Invoice
  /** By how many days the invoice is late, as `daysLate` has it. */
  lateBy?: number
  /** What is still to be paid, where that is known. */
  open?: number
  /** Shows the word on phones too: beside the status there is no other fact. */
  isAlone?: boolean
}

/** How far an invoice has come. */
export function InvoiceStatus({ invoice, lateBy = 0, open, isAlone = false }: InvoiceStatusProps) {
  const textOf = useInvoiceStatusText()
  const { status = 'draft', isStorno } = invoice
  const isReversal = isStorno && status !== 'draft'
  const isOver = status === 'paid' || isSettledByCredit(invoice, open)
  const level = lateBy > 0 ? 'triangle' : isReversal ? 'struck' : isOver ? 'full' : (levels[status] ?? 'half')
  return (
    <Status isQuiet={lateBy <= 0 && (isReversal || !isOver)} level={level} compact={!isAlone}>
      {textOf(invoice, lateBy, open)}
    </Status>
  )
}
