/*
 * Lays out one invoice in three parts: a head with number, customer and subject, a body with
 * money, state and history, and a foot with the actions. The caller supplies the open amount and
 * the present day, from which the lateness is worked out once and given to the status. Parts that
 * need an issued invoice or a due date are left out without one.
 */
import { X } from 'lucide-react'
import { daysLate, isIssued } from '@/data/invoices'
import type { Invoice } from '@/data/records/invoices'
import { useTranslation } from '@/i18n'
import { IconButton, Slate, SlateCell } from '@/shared/components'
import { DetailHead } from '@/shared/components/ListPage'
import { WaitingMail } from '@/shared/components/mail'
import { formatSum, InvoiceStatus } from '@/shared/components/sales'
import { formatDate } from '@/shared/utils/dates'
import { currencyUnit } from '@/shared/utils/readAmount'
import { InvoiceHistory } from '../editor/InvoiceHistory'
import { OrderOverview } from '../editor/OrderOverview'
import { subjectOf } from './invoiceColumns'
import { RowActions } from './RowActions'
import { DunningBadge, ImportedChip, RecurringMark } from './RowBadges'

interface InvoiceDetailProps {
  invoice: Invoice
  /**
   * What is still to be paid; the route passes 0 when its map has no entry for the invoice.
   */
  open: number
  today: string
  onClose: () => void
}

/** One invoice beside the list: what is to be done with it, and what has happened. */
export function InvoiceDetail({ invoice, open, today, onClose }: InvoiceDetailProps) {
  const { t, locale } = useTranslation()
  // The defaults keep the sum and its unit showable for an invoice that has neither yet: 0 in EUR.
  const { invoiceNumber, customerSnapshot, currency = 'EUR', total = 0, dueDate } = invoice
  const lateBy = daysLate(invoice, open, today)
  // The first cell changes its meaning with `open`: with 300 open of 1000 it shows 300 as open,
  // and with 0 open it falls back to the total of 1000. Caption and amount test the same value, so
  // they have to be changed together.
  return (
    <>
      <DetailHead onClose={onClose}>
        <div className="grow">
          <p className="muted">{invoiceNumber || t('invoices.list.noNumber', 'No number')}</p>
          <h2>{customerSnapshot?.name || t('invoices.list.noCustomer', 'No customer yet')}</h2>
          <p className="muted clip">{subjectOf(invoice)}</p>
        </div>
        <IconButton icon={X} label={t('ui.close', 'Close')} onClick={onClose} />
      </DetailHead>
      <div className="ui-detail-body">
        <Slate>
          <SlateCell
            caption={open ? t('invoices.detail.open', 'Open') : t('invoices.detail.total', 'Total')}
            unit={currencyUnit(currency)}
          >
            {formatSum(open || total, locale)}
          </SlateCell>
          {dueDate && <SlateCell caption={t('invoices.list.due', 'Due')}>{formatDate(dueDate)}</SlateCell>}
        </Slate>
        <section>
          <span className="line">
            <InvoiceStatus isAlone invoice={invoice} lateBy={lateBy} open={open} />
            <ImportedChip invoice={invoice} />
            <DunningBadge invoice={invoice} open={open} />
            <RecurringMark invoice={invoice} />
          </span>
        </section>
        <WaitingMail documentId={invoice.id} />
        <OrderOverview invoice={invoice} />
        {isIssued(invoice) && <InvoiceHistory invoice={invoice} />}
      </div>
      <div className="ui-detail-foot">
        <RowActions invoice={invoice} />
      </div>
    </>
  )
}
