/*
 * Shows the quote with the answer as it stands and changes nothing in it; `onNext` leads on. One
 * call of `pricesOf` feeds the price, the amounts of the lines and the discount, so they agree.
 * The list holds only regular and freetext lines, since alternatives and options belong to the
 * next stage. Dates, quantities and the privacy text follow the language of the quote.
 */
import { pricesOf } from '@common/sales/publicQuote'
import { quantityInWords } from '@common/sales/quoteWords'
import { quoteTexts } from '@/data/pdf/quote/quoteTexts'
import { useTranslation } from '@/i18n'
import { Button } from '@/shared/components'
import { Fold } from '@/shared/components/Fold'
import { dateForCustomer, periodForCustomer } from '@/shared/utils/paperDates'
import { DiscountLine, LineName, PaperLink, Price, plainAmount, SellerContact } from './QuoteParts'
import type { StageProps } from './stageProps'

/** The quote to read: what it costs, until when it holds, and who keeps the reader's data. */
export function ReadStage({ opened, answer, onNext }: StageProps) {
  const { t } = useTranslation()
  const { quote, lastDay, pdfUrl } = opened
  // Without an end the period runs from `start` to `start`, and without a start it is left out.
  // `privacyUrl` becomes a link only if it begins with `http:` or `https:`, so no other scheme can
  // be opened from here.
  const { seller, leistungsdatumStart: start, leistungsdatumEnd: end } = quote
  // The answer is passed on although this stage changes none of it: whoever comes back from a
  // later stage already has one with choices.
  const prices = pricesOf(quote, answer)
  // Only these two kinds bring the note about added costs; terms to agree to also lead to the
  // choosing stage, but without that note.
  const hasChoices = quote.lineItems.some(({ kind }) => kind === 'alternative' || kind === 'optional')
  const { privacy, privacyTitle } = quoteTexts[quote.language]
  // Missing parts leave no stray comma: a name and an email without an address give "name, email".
  const controller = [seller.name, seller.address, seller.email].filter(Boolean).join(', ')
  return (
    <>
      <header>
        <h1>
          {quote.projectName || t('quotes.public.paper', 'Quote {number}', { number: quote.quoteNumber })}
        </h1>
        <p className="secondary">
          {t('quotes.public.validUntil', 'Quote from {name}, valid until {date}', {
            name: seller.name,
            date: dateForCustomer(lastDay, quote.language),
          })}
        </p>
        {start && (
          <p className="secondary">
            {t('quotes.public.period', 'Service: {days}', {
              days: periodForCustomer(start, end ?? start, quote.language),
            })}
          </p>
        )}
      </header>
      <Price quote={quote} sums={prices} />
      {hasChoices && (
        <p className="muted">
          {t('quotes.public.beforeChoices', 'What you choose in the next step comes on top.')}
        </p>
      )}
      {quote.publicNotes && <p className="letter">{quote.publicNotes}</p>}
      <ul className="lines">
        {quote.lineItems
          .filter(({ kind }) => kind === 'regular' || kind === 'freetext')
          .map((line) => (
            <li key={line.id}>
              <LineName line={line}>
                {line.kind === 'regular' && (line.quantity ?? 0) !== 1 && (
                  <small>{quantityInWords(line, quote.language)}</small>
                )}
              </LineName>
              {line.kind === 'regular' && <b>{plainAmount(prices.amountOf.get(line.id) ?? 0, quote)}</b>}
            </li>
          ))}
        <DiscountLine quote={quote} amount={prices.discount} />
      </ul>
      {pdfUrl && <PaperLink quote={quote} url={pdfUrl} />}
      <Fold title={privacyTitle}>
        <p className="secondary">{privacy(controller, '')}</p>
        {seller.privacyUrl && /^https?:/.test(seller.privacyUrl) && (
          <a href={seller.privacyUrl} target="_blank" rel="noreferrer">
            {t('navigation.pages.privacyPolicy', 'Privacy Policy')}
          </a>
        )}
      </Fold>
      <SellerContact quote={quote} />
      <div className="dock">
        <Button variant="primary" onClick={onNext}>
          {t('quotes.public.next', 'Next')}
        </Button>
      </div>
    </>
  )
}
