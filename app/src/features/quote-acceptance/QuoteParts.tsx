/*
 * Draws the pieces that the stages of a public quote share: names of lines, the price, discounts,
 * the link to the PDF and the seller's contact. The sums come in ready and are only formatted
 * here, apart from the deposit, which is worked out from the total. Amounts in columns leave out
 * the currency, whose sign stands once beside the total.
 */
import type { PublicQuote, pricesOf } from '@common/sales/publicQuote'
import { depositAmount } from '@common/sales/quotes'
import { ChevronRight, FileText } from 'lucide-react'
import type { ReactNode } from 'react'
import { useTranslation } from '@/i18n'
import { formatCurrency } from '@/shared/utils/currency'
import { dateForCustomer } from '@/shared/utils/paperDates'
import { callLink } from '@/shared/utils/phoneLinks'
import { formatPercent } from '@/shared/utils/quantity'

/** An amount without the sign of its currency, for columns of figures. */
export const plainAmount = (amount: number, { currency }: PublicQuote) =>
  formatCurrency(amount, currency, { showSymbol: false })

/**
 * `split` gives at least one part, so an empty or missing description becomes an empty name.
 */
const headOf = (description = '') => description.split('\n')[0] ?? ''

/** The first line of a text is the name of what is offered. */
export function LineName({
  line,
  children,
}: {
  line: PublicQuote['lineItems'][number]
  children?: ReactNode
}) {
  const { t } = useTranslation()
  const { description = '' } = line
  const discount = lineDiscountOf(line)
  // "Paint walls\nTwo coats\nWhite" shows "Paint walls" as the name and "Two coats White" below
  // it.
  const more = description.split('\n').slice(1).join(' ')
  return (
    <span className="grow">
      <b>{headOf(description)}</b>
      {more && <small>{more}</small>}
      {children}
      {discount && <small>{t('quotes.public.lineDiscount', '{discount} discount', { discount })}</small>}
    </span>
  )
}

interface Sums {
  subtotal: number
  taxAmount: number
  total: number
}

/** The one number that matters, and what it is made of. */
export function Price({ quote, sums }: { quote: PublicQuote; sums: Sums }) {
  const { t } = useTranslation()
  // Taken from the total, not from the net sum. The line about it appears only for an amount above
  // 0.
  const deposit = depositAmount(quote.deposit, sums.total)
  const { dueDate } = quote.deposit ?? {}
  // Formats 0 and cuts the figures in front: "0,00 €" leaves "€". This needs the sign to follow
  // the number.
  const sign = formatCurrency(0, quote.currency).replace(/^[\d.,\s]+/, '')
  return (
    <p className="price" aria-live="polite">
      <b>
        {plainAmount(sums.total, quote)} <small>{sign}</small>
      </b>
      <span>
        {sums.taxAmount
          ? t('quotes.public.netAndTax', '{net} net, {tax} VAT', {
              net: plainAmount(sums.subtotal, quote),
              tax: plainAmount(sums.taxAmount, quote),
            })
          : quote.taxNote}
      </span>
      {deposit > 0 && (
        <span>
          {dueDate
            ? t('quotes.public.depositBy', '{amount} of it in advance, by {date}', {
                amount: plainAmount(deposit, quote),
                date: dateForCustomer(dueDate, quote.language),
              })
            : t('quotes.public.deposit', '{amount} of it in advance', {
                amount: plainAmount(deposit, quote),
              })}
        </span>
      )}
    </p>
  )
}

/** What comes off the whole quote, below its lines. */
export function DiscountLine({ quote, amount }: { quote: PublicQuote; amount: number }) {
  const { t } = useTranslation()
  // A discount comes as a negative amount: -50 gets a line, 0 gets none.
  if (amount >= 0) return null
  return (
    <li>
      <span className="grow">{t('quotes.public.discount', 'Discount')}</span>
      <b>{plainAmount(amount, quote)}</b>
    </li>
  )
}

/** The price, and all that it is for. */
export function OrderedLines({ quote, prices }: { quote: PublicQuote; prices: ReturnType<typeof pricesOf> }) {
  // The sums and the lines come from the same `prices`, so they fit together. A line without a
  // unit price shows no amount, and one that `amountOf` doesn't know shows 0.
  return (
    <>
      <Price quote={quote} sums={prices} />
      <ul className="lines">
        {prices.ordered.map((line) => (
          <li key={line.id}>
            <LineName line={line} />
            {!!line.unitPrice && <b>{plainAmount(prices.amountOf.get(line.id) ?? 0, quote)}</b>}
          </li>
        ))}
        <DiscountLine quote={quote} amount={prices.discount} />
      </ul>
    </>
  )
}

/** What comes off a line, beside the price that it leaves. */
function lineDiscountOf({ lineDiscount }: PublicQuote['lineItems'][number]): string {
  const { type, value = 0 } = lineDiscount ?? {}
  // Catches a missing discount as well as 0 and negative values; the empty string keeps `LineName`
  // from drawing a row.
  if (!(value > 0)) return ''
  // A fixed discount is shown without a currency, as only the line is known here, not the quote.
  return type === 'percent'
    ? `−${formatPercent(value)}`
    : `−${formatCurrency(value, null, { showSymbol: false })}`
}

/** The PDF, to read in whole and to keep. */
export function PaperLink({ quote, url, title }: { quote: PublicQuote; url: string; title?: string }) {
  // Opens in a new tab, so the choices made on this page, which live only in its state, are kept.
  const { t } = useTranslation()
  return (
    <a className="paper-link" href={url} target="_blank" rel="noreferrer">
      <FileText aria-hidden="true" />
      <span className="grow">
        {title ?? t('quotes.public.paper', 'Quote {number}', { number: quote.quoteNumber })}
        <small>PDF</small>
      </span>
      <ChevronRight aria-hidden="true" />
    </a>
  )
}

/** The person to ask about the quote. */
export function SellerContact({ quote }: { quote: PublicQuote }) {
  const { t } = useTranslation()
  const { name, contactPerson, phone, email } = quote.seller
  return (
    <p className="muted contact">
      {t('quotes.public.questions', 'Questions? {name}', { name: contactPerson || name })}
      {phone && <a href={callLink(phone)}>{phone}</a>}
      {email && <a href={`mailto:${email}`}>{email}</a>}
    </p>
  )
}
