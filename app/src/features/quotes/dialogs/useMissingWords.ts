import type { MissingInQuote } from '@/data/quotes'
import { useTranslation } from '@/i18n'
import { useAwayWords } from '@/shared/components/sales'

/** What a quote lacks, in words. */
export function useMissingWords() {
  const { t } = useTranslation()
  const words: Readonly<Record<Exclude<MissingInQuote['what'], 'terms'>, string>> = {
    customer: t('quotes.missing.customer', 'Who gets the quote'),
    lines: t('quotes.missing.lines', 'A line with a price'),
    lineText: t('quotes.missing.lineText', 'A line has no text'),
    dayRate: t('quotes.missing.dayRate', 'A day rate of the crew, in the currency of the quote'),
    customerVatId: t('quotes.missing.vatId', "The customer's VAT ID, for reverse charge"),
    consumerWithoutTax: t(
      'quotes.missing.consumerTax',
      'A private person always pays VAT: choose another tax treatment',
    ),
    ...useAwayWords(),
    name: t('quotes.missing.name', 'The name of your business'),
    address: t('quotes.missing.address', 'The address of your business'),
    taxNumber: t('quotes.missing.taxNumber', 'Your tax number or VAT ID'),
    register: t('quotes.missing.register', 'The register number of your business'),
    privacyUrl: t('quotes.missing.privacy', 'The address of your privacy policy, for private customers'),
  }
  return ({ what, gaps = [] }: MissingInQuote): string =>
    what === 'terms'
      ? t('quotes.missing.terms', 'Your terms name what the quote does not say: {names}', {
          names: gaps.join(', '),
        })
      : words[what]
}
