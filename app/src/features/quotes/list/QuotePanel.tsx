import { X } from 'lucide-react'
import { projectNameOf } from '@/core/quotes/projectNameOf'
import { listStatusOf, sortQuoteLines, worthOf } from '@/data/quotes'
import type { Quote } from '@/data/records/customerQuotes'
import { useTranslation } from '@/i18n'
import { ButtonLink, IconButton, Slate, SlateCell } from '@/shared/components'
import { DetailHead } from '@/shared/components/ListPage'
import { formatSum, QuoteStatusMark } from '@/shared/components/sales'
import { useToday } from '@/shared/hooks/ui/useToday'
import { formatDate } from '@/shared/utils/dates'
import { currencyUnit } from '@/shared/utils/readAmount'

/** The chosen quote, beside the list. */
export function QuotePanel({ quote, onClose }: { quote: Quote; onClose: () => void }) {
  const { t, locale } = useTranslation()
  const { id, quoteNumber, customerSnapshot, currency = 'EUR', validUntil, lineItems } = quote
  const today = useToday()
  const lines = sortQuoteLines(lineItems).filter(({ description }) => description)
  return (
    <>
      <DetailHead onClose={onClose}>
        <div className="grow">
          <p className="muted">{quoteNumber || t('quotes.status.draft', 'Draft')}</p>
          <h2>{customerSnapshot?.name || t('invoices.list.noCustomer', 'No customer yet')}</h2>
          <p className="muted clip">{projectNameOf(quote)}</p>
        </div>
        <IconButton icon={X} label={t('ui.close', 'Close')} onClick={onClose} />
      </DetailHead>
      <div className="ui-detail-body">
        <Slate>
          <SlateCell caption={t('invoices.detail.total', 'Total')} unit={currencyUnit(currency)}>
            {formatSum(worthOf(quote), locale)}
          </SlateCell>
          {validUntil && (
            <SlateCell caption={t('quotes.list.validUntil', 'Valid until')}>
              {formatDate(validUntil)}
            </SlateCell>
          )}
        </Slate>
        <section>
          <QuoteStatusMark
            hasNumber={!!quote.quoteNumber}
            isStorno={!!quote.cancelsQuoteId}
            isAlone
            status={listStatusOf(quote, today)}
          />
        </section>
        <section>
          {lines.slice(0, 8).map((line) => (
            <p key={line.id} className="clip">
              {line.description?.split('\n')[0]}
            </p>
          ))}
          {lines.length > 8 && <p className="muted">+ {lines.length - 8}</p>}
        </section>
      </div>
      <div className="ui-detail-foot">
        <ButtonLink to={`/accounting/quotes/${id}`}>{t('invoices.detail.show', 'Open')}</ButtonLink>
      </div>
    </>
  )
}
