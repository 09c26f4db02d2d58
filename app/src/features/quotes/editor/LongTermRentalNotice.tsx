import { resolveConsumerQuoteLegal } from '@/data/quotes/legal'
import type { Quote } from '@/data/records/customerQuotes'
import { useTranslation } from '@/i18n'
import { Notice } from '@/shared/components'

interface LongTermRentalNoticeProps {
  quote: Quote
  language?: string
}

/** Rentals for more than a year need more than a click. The quote can be sent all the same. */
export function LongTermRentalNotice({ quote, language = quote.language }: LongTermRentalNoticeProps) {
  const { t } = useTranslation()
  const { text } = resolveConsumerQuoteLegal(quote, null).longTermWarning
  if (!text) return null
  return (
    <Notice
      tone="warning"
      title={t('quotes.legal.longTermMietvertrag.title', 'Long-term rental notice (§ 550 BGB)')}
    >
      {text[language === 'en' ? 'en' : 'de']}
      <p>
        {t(
          'quotes.legal.longTermMietvertrag.informational',
          'Informational only — does not block acceptance.',
        )}
      </p>
    </Notice>
  )
}
