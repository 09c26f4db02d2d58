import { useLoaded } from '@/core/records'
import { type Invoice, invoices } from '@/data/records/invoices'
import { useTranslation } from '@/i18n'
import { ButtonLink } from '@/shared/components'
import { formatSum, useInvoiceStatusName } from '@/shared/components/sales'
import { formatDate } from '@/shared/utils/dates'

type Entry = NonNullable<Invoice['statusHistory']>[number]

/** What has happened to an issued invoice, and the papers that belong to it. */
export function InvoiceHistory({ invoice }: { invoice: Invoice }) {
  const { t, locale } = useTranslation()
  const nameOf = useInvoiceStatusName()
  const { id, statusHistory = [], manualPayments = [], currency = 'EUR' } = invoice
  const related = [invoice.cancelsInvoiceId, invoice.cancelledByInvoiceId, invoice.creditsInvoiceId]
  const others = useLoaded(invoices).filter(
    (other) =>
      !other.deleted &&
      other.id !== id &&
      (related.includes(other.id) ||
        other.creditsInvoiceId === id ||
        (invoice.chainId && other.chainId === invoice.chainId)),
  )
  const words = ({ status, channel, recipients, note }: Entry) =>
    [
      channel === 're-send' ? t('invoices.history.again', 'Sent again') : nameOf(status),
      recipients?.join(', '),
      note,
    ]
      .filter(Boolean)
      .join(', ')
  // Those of other programs come without a past.
  if (!statusHistory.length && !manualPayments.length && !others.length) return null
  return (
    <section className="history">
      <h2>{t('invoices.history.title', 'What happened')}</h2>
      <ul>
        {statusHistory.toReversed().map((entry) => (
          <li key={entry.id}>
            <span className="muted">{formatDate(entry.at)}</span>
            {words(entry)}
          </li>
        ))}
        {manualPayments.map(({ id: payment, paidAt, amount }) => (
          <li key={payment}>
            <span className="muted">{formatDate(paidAt)}</span>
            {t('invoices.history.part', '{amount} {currency} paid', {
              amount: formatSum(amount, locale),
              currency,
            })}
          </li>
        ))}
      </ul>
      {others.length > 0 && (
        <p className="line">
          {others.map((other) => (
            <ButtonLink key={other.id} size="sm" to={`/accounting/invoices/${other.id}`}>
              {other.invoiceNumber || nameOf(other.status)}
            </ButtonLink>
          ))}
        </p>
      )}
    </section>
  )
}
