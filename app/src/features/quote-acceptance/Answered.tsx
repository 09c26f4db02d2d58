import { pricesOf } from '@common/sales/publicQuote'
import type { OpenedQuote } from '@/data/quotes/public/postalCodeChallenge'
import { useTranslation } from '@/i18n'
import { Notice } from '@/shared/components'
import { momentForCustomer } from '@/shared/utils/paperDates'
import { OrderedLines, PaperLink, SellerContact } from './QuoteParts'

interface AnsweredProps {
  opened: OpenedQuote
  given: NonNullable<OpenedQuote['answer']>
}

/** What was answered, and the paper that proves it. The link shows it for 30 days. */
export function Answered({ opened: { quote, pdfUrl }, given }: AnsweredProps) {
  const { t } = useTranslation()
  const prices = pricesOf(quote, given)
  const isAccepted = given.answer === 'accepted'
  const names = { name: quote.seller.name, time: momentForCustomer(given.answeredAt, quote.language) }
  return (
    <>
      <h1>
        {quote.projectName || t('quotes.public.paper', 'Quote {number}', { number: quote.quoteNumber })}
      </h1>
      {isAccepted ? (
        <>
          {given.isCancelled ? (
            <Notice tone="warning" title={t('quotes.public.cancelled', 'The quote was withdrawn')}>
              {t(
                'quotes.public.cancelledText',
                'You accepted it on {time}. {name} has taken it back since.',
                names,
              )}
            </Notice>
          ) : (
            <Notice tone="success" title={t('quotes.public.accepted', 'The quote is accepted')}>
              {t(
                'quotes.public.acceptedText',
                '{name} got the answer on {time} and will be in touch.',
                names,
              )}
            </Notice>
          )}
          <OrderedLines quote={quote} prices={prices} />
          {pdfUrl ? (
            <PaperLink
              quote={quote}
              url={pdfUrl}
              title={t('quotes.public.signedPaper', 'Accepted quote {number}', { number: quote.quoteNumber })}
            />
          ) : (
            <p className="muted">
              {t(
                'quotes.public.paperLater',
                'The PDF can’t be shown now. Open the link again later, or ask {name} for it.',
                names,
              )}
            </p>
          )}
          <p className="muted">{t('quotes.public.thirtyDays', 'This link opens it for 30 days.')}</p>
        </>
      ) : (
        <Notice title={t('quotes.public.declined', 'The quote is declined')}>
          {t('quotes.public.declinedText', '{name} got the answer on {time}.', names)}
        </Notice>
      )}
      <SellerContact quote={quote} />
    </>
  )
}
