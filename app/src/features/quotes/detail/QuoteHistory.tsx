import { formatAuditValue } from '@/data/quotes'
import type { Quote, QuoteEvent } from '@/data/records/customerQuotes'
import { useTranslation } from '@/i18n'
import { HistorySection } from '@/shared/components/sales'
import { formatDate, formatDateTime } from '@/shared/utils/dates'
import { isRecord } from '@/shared/utils/plain'

/** What has happened to a quote, the latest first. */
export function QuoteHistory({ quote }: { quote: Quote }) {
  const { t } = useTranslation()
  const names: Readonly<Record<string, string>> = {
    queued: t('quotes.history.queued', 'Ready to be sent'),
    reopened: t('quotes.history.reopened', 'Draft again'),
    sent: t('quotes.status.sent', 'Sent'),
    mailed: t('quotes.history.mailed', 'Sent by mail'),
    renewed: t('quotes.history.renewed', 'New last day'),
    accepted: t('quotes.status.accepted', 'Accepted'),
    declined: t('quotes.status.declined', 'Declined'),
    cancelled: t('quotes.status.cancelled', 'Canceled'),
    invoiced: t('quotes.history.invoiced', 'Invoice created'),
    signed: t('quotes.history.signed', 'Signed on screen'),
    signature_removed: t('quotes.history.unsigned', 'Signature removed'),
    project_created: t('quotes.history.project', 'Project created'),
    contract_created: t('quotes.history.contract', 'Contract created'),
    superseded: t('quotes.status.superseded', 'Replaced'),
    order_confirmed: t('quotes.history.confirmed', 'Order confirmed'),
  }
  /** Ids and marks say nothing to people. */
  const about = ({ details }: QuoteEvent): string => {
    if (!isRecord(details)) return details === undefined ? '' : formatAuditValue(details)
    const { signerName, reason, quoteNumber, validUntil, recipients, byHand, acknowledgedLate } = details
    const lastDay = typeof validUntil === 'string' ? formatDate(validUntil) : validUntil
    return [
      ...[signerName, reason, quoteNumber, lastDay, recipients]
        .filter((value) => value !== null && value !== undefined && value !== '')
        .map(formatAuditValue),
      byHand === true && t('quotes.history.byHand', 'noted by hand'),
      acknowledgedLate === true && t('quotes.history.late', 'later than six months after the service'),
    ]
      .filter(Boolean)
      .join(', ')
  }
  const events = (quote.events ?? []).toSorted((one, other) => other.at.localeCompare(one.at))
  if (!events.length) return null
  return (
    <HistorySection title={t('invoices.history.title', 'What happened')}>
      <ul>
        {events.map((event) => (
          <li key={event.id}>
            <span className="muted">{formatDateTime(event.at)}</span>
            {[names[event.action] ?? event.action, about(event)].filter(Boolean).join(', ')}
          </li>
        ))}
      </ul>
    </HistorySection>
  )
}
