/*
 * Puts each doubt about tax into a sentence for the paper at hand, an invoice or a quote. The
 * caller gets the whole table and picks by the doubt that was found.
 */
import type { TaxDoubt } from '@/data/invoices'
import { useTranslation } from '@/i18n'

/**
 * A new kind of doubt won't compile until both tables below have words for it.
 */
type Words = Readonly<Record<TaxDoubt, string>>

/** What an invoice or a quote most likely says wrongly of its tax. */
export function useTaxDoubtWords(paper: 'invoice' | 'quote' = 'invoice'): Words {
  const { t } = useTranslation()
  // Names no paper, so both tables share it.
  const wrongTreatment = t(
    'invoices.doubt.treatment',
    "The tax treatment does not fit the country of the customer's address.",
  )
  if (paper === 'quote') {
    return {
      wrongTreatment,
      smallBusinessWithTax: t(
        'quotes.send.smallBusiness',
        'You are a small business, but this quote shows VAT. You would owe it to the tax office.',
      ),
      noLongerSmall: t(
        'quotes.send.noLongerSmall',
        'You are no small business any more, but this quote shows no VAT. You would owe it all the same.',
      ),
      taxedAbroad: t(
        'quotes.send.taxedAbroad',
        'The customer is a business abroad, but this quote shows VAT of your own country.',
      ),
    }
  }
  // The invoice words differ by more than the noun: they speak of work since the change, so they
  // can't be made from those of the quote.
  return {
    wrongTreatment,
    smallBusinessWithTax: t(
      'invoices.doubt.smallBusiness',
      'As a small business you charge no VAT for this work, but this invoice shows it. You would owe it to the tax office.',
    ),
    noLongerSmall: t(
      'invoices.doubt.noLongerSmall',
      'You are no small business any more, but this invoice shows no VAT. For work since then you owe it all the same.',
    ),
    taxedAbroad: t(
      'invoices.doubt.taxedAbroad',
      'The customer is a business abroad, but this invoice shows VAT of your own country.',
    ),
  }
}
