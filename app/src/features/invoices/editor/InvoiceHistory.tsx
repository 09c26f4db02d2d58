import { useLoaded } from '@/core/records'
import { isImportedRecord } from '@/data/accounting/import/isImportedRecord'
import { openAmountOf, settledIn, shownHistory } from '@/data/invoices'
import { type Invoice, invoices } from '@/data/records/invoices'
import { useTranslation } from '@/i18n'
import { ButtonLink } from '@/shared/components'
import { BankPayments } from '@/shared/components/BankPayments'
import { Letters } from '@/shared/components/dunning'
import { formatSum, HistorySection, useInvoiceStatusName } from '@/shared/components/sales'
import { formatDate } from '@/shared/utils/dates'
import { dayOrMoment } from '@/shared/utils/dayOrMoment'
import { currencyUnit } from '@/shared/utils/readAmount'
import { OverpaidNotice } from './OverpaidNotice'
import { OwedBackNotice } from './OwedBackNotice'

type Entry = NonNullable<Invoice['statusHistory']>[number]

/** A payment has a day alone, and would stand below all that happened on it. */
const timeOfPayment = (day: string, notedAt = ''): string => (notedAt.startsWith(day) ? notedAt : day)

/** What has happened to an issued invoice, and the papers that belong to it. */
export function InvoiceHistory({ invoice }: { invoice: Invoice }) {
  const { t, locale } = useTranslation()
  const nameOf = useInvoiceStatusName()
  const { id, manualPayments = [], currency = 'EUR' } = invoice
  const related = [invoice.cancelsInvoiceId, invoice.cancelledByInvoiceId, invoice.creditsInvoiceId]
  const all = useLoaded(invoices)
  const letters = <Letters invoice={invoice} open={openAmountOf(invoice, all)} />
  const others = all.filter(
    (other) =>
      !other.deleted && other.id !== id && (related.includes(other.id) || other.creditsInvoiceId === id),
  )
  const wordsOf = ({ status, channel, recipients, note }: Entry) => [
    channel === 're-send' ? t('invoices.history.again', 'Sent again') : nameOf(status),
    recipients?.join(', '),
    // That of an import is a code which says how its status was found.
    !isImportedRecord(invoice) && note,
  ]
  const { creditSettlement, paymentReference, paidAt } = invoice
  const settled = settledIn(invoice)
  const wordsOfSettlement = (entry: Entry) => {
    if (!creditSettlement)
      return [
        ...wordsOf(entry),
        !manualPayments.some(({ note }) => note === paymentReference) && paymentReference,
      ]
    const { kind, note } = creditSettlement
    const way =
      kind === 'refund' ? t('invoices.settle.refund', 'Paid back') : t('invoices.settle.offset', 'Set off')
    return [way, note]
  }
  const noted = (invoice.statusHistory ?? []).filter(
    ({ status, channel }) => status === 'partially_paid' && channel === 'manual',
  )
  const events = [
    ...shownHistory(invoice).map((entry) => ({
      key: entry.id,
      at: entry === settled && paidAt ? timeOfPayment(paidAt, entry.at) : entry.at,
      words: entry === settled ? wordsOfSettlement(entry) : wordsOf(entry),
    })),
    ...manualPayments.map((payment, index) => ({
      key: payment.id,
      at: timeOfPayment(payment.paidAt, noted[index]?.at),
      words: [
        t('invoices.history.part', '{amount} {currency} paid', {
          amount: formatSum(payment.amount, locale),
          currency: currencyUnit(currency),
        }),
        payment.discount &&
          t('invoices.history.discount', '{amount} {currency} Skonto', {
            amount: formatSum(payment.discount, locale),
            currency: currencyUnit(currency),
          }),
        payment.isTakenOver && t('invoices.history.takenOver', 'taken over'),
        payment.note,
      ],
    })),
  ]
    .reverse() // Within a day the latest stands first, too.
    .sort((one, other) => (other.at ?? '').localeCompare(one.at ?? ''))
  // Invoices from other programs come without a past.
  if (!events.length && !others.length) return letters
  return (
    <>
      {letters}
      <HistorySection title={t('invoices.history.title', 'What happened')}>
        <OverpaidNotice invoice={invoice} />
        <OwedBackNotice invoice={invoice} />
        <ul>
          {events.map(({ key, at, words }) => (
            <li key={key}>
              <span className="muted">{formatDate(at && dayOrMoment(at))}</span>
              {words.filter(Boolean).join(', ')}
            </li>
          ))}
        </ul>
        {(others.length > 0 || !!invoice.paidAmount) && (
          <p className="line flex-wrap">
            <BankPayments kind="invoice" id={id} paidAmount={invoice.paidAmount} />
            {others.map((other) => (
              <ButtonLink key={other.id} size="sm" to={`/accounting/invoices/${other.id}`}>
                {other.invoiceNumber || nameOf(other.status)}
              </ButtonLink>
            ))}
          </p>
        )}
      </HistorySection>
    </>
  )
}
