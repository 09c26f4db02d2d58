import { businessYear } from '@/core/invoices'
import { getQuoteSettings } from '@/core/quotes'
import { useLoaded } from '@/core/records'
import { readNumber, writeNumber } from '@/data/invoices'
import { customerQuotes, type Quote } from '@/data/records/customerQuotes'
import { useTranslation } from '@/i18n'
import { dateForCustomer } from '@/shared/utils/paperDates'

/** The number that the quote will probably get: the counter alone says it for sure. */
function useNextNumber(quote: Quote): string {
  const year = businessYear()
  const counters = useLoaded(customerQuotes)
    .filter(({ companyId }) => companyId === quote.companyId)
    .flatMap(({ quoteNumber }) => readNumber(quoteNumber) ?? [])
    .flatMap((number) => (number.year === year ? number.counter : []))
  return (
    quote.quoteNumber || writeNumber(getQuoteSettings(quote).numberPrefix, year, Math.max(0, ...counters) + 1)
  )
}

/** Stands in the text of the mail for the link, which there is only once the quote has left. */
export const linkSign = '{{quoteLink}}'

/** Shows the texts of the mail with what their braces will probably stand for, and puts the braces back. */
export function useReadableLetter(quote: Quote) {
  const { t } = useTranslation()
  const parts = [
    ['{{quoteNumber}}', useNextNumber(quote)],
    ['{{validUntil}}', dateForCustomer(quote.validUntil, quote.language ?? 'de')],
    [linkSign, t('quotes.send.link', '[link to the quote]')],
  ].filter((part): part is [string, string] => Boolean(part[1]))
  return {
    show: (text: string) => parts.reduce((result, [sign, words]) => result.replaceAll(sign, words), text),
    hide: (text: string) => parts.reduce((result, [sign, words]) => result.replaceAll(words, sign), text),
  }
}
