/*
 * Shows one overdue invoice with its open sum, due date, delay, waiting mail and letters. What the
 * foot offers depends on where the invoice is kept: an external one can be marked as paid, edited
 * or deleted right here, any other only gets a link to its own page. Paying and deleting both go
 * through an undo offer, while editing and closing are left to the caller.
 */
import { Banknote, Pencil, X } from 'lucide-react'
import { deleteExternal, getExternal, payExternal } from '@/core/dunning'
import { offerUndo } from '@/core/records'
import { useTranslation } from '@/i18n'
import { Button, ButtonLink, DeleteButton, IconButton, Slate, SlateCell } from '@/shared/components'
import { Letters } from '@/shared/components/dunning'
import { DetailHead } from '@/shared/components/ListPage'
import { WaitingMail } from '@/shared/components/mail'
import { formatSum } from '@/shared/components/sales'
import { formatDate } from '@/shared/utils/dates'
import { currencyUnit } from '@/shared/utils/readAmount'
import type { DunningEntry } from './dunningColumns'

interface DunningDetailProps {
  entry: DunningEntry
  /** Opens the form of an invoice from another program. */
  onEdit: () => void
  onClose: () => void
}

/** One invoice that is late: its letters, and what may be done next. */
export function DunningDetail({ entry, onEdit, onClose }: DunningDetailProps) {
  const { t, tPlural, locale } = useTranslation()
  const { invoice, openAmount, daysOverdue } = entry
  // These defaults only replace undefined. A null number gets past them, which is why the messages
  // below fall back to an empty text once more.
  const { id, invoiceNumber = '', customerSnapshot, dueDate, currency = 'EUR' } = invoice
  // The lookup by id decides it: an invoice without an external record has no pay, edit or delete
  // here.
  const isExternal = getExternal(id) !== undefined
  const pay = () => {
    const message = t('invoices.paid.done', 'Marked as paid')
    // The payment is made first, as the argument is evaluated before the call; its result is what
    // offerUndo gets. Both receive the same message.
    offerUndo(message, payExternal(id, message))
  }
  const remove = () => {
    const message = t('dunning.external.deleted', 'Invoice {number} deleted', { number: invoiceNumber ?? '' })
    // Same order as in pay: the invoice is deleted at once, and the undo is offered afterwards.
    offerUndo(message, deleteExternal(id, message))
  }
  return (
    <>
      <DetailHead onClose={onClose}>
        <div className="grow">
          <p className="muted">{invoiceNumber}</p>
          <h2>{customerSnapshot?.name}</h2>
        </div>
        <IconButton icon={X} label={t('ui.close', 'Close')} onClick={onClose} />
      </DetailHead>
      <div className="ui-detail-body">
        <Slate>
          <SlateCell caption={t('invoices.detail.open', 'Open')} unit={currencyUnit(currency)}>
            {formatSum(openAmount, locale)}
          </SlateCell>
          <SlateCell caption={t('invoices.list.due', 'Due')}>{formatDate(dueDate)}</SlateCell>
          <SlateCell caption={t('dunning.list.late', 'Late')}>
            {tPlural('dunning.list.days', daysOverdue, { one: '{count} day', other: '{count} days' })}
          </SlateCell>
        </Slate>
        <WaitingMail documentId={id} />
        <Letters waits invoice={invoice} open={openAmount} />
      </div>
      <div className="ui-detail-foot">
        {isExternal ? (
          <>
            <Button icon={Banknote} onClick={pay}>
              {t('invoices.status.paid', 'Paid')}
            </Button>
            <IconButton icon={Pencil} label={t('accounting.recurring.edit', 'Edit')} onClick={onEdit} />
            <DeleteButton
              label={t('dunning.external.delete', 'Delete invoice {number}', { number: invoiceNumber ?? '' })}
              onDelete={remove}
            />
          </>
        ) : (
          <ButtonLink to={`/accounting/invoices/${encodeURIComponent(id)}`}>
            {t('dunning.list.open', 'Open invoice')}
          </ButtonLink>
        )}
      </div>
    </>
  )
}
