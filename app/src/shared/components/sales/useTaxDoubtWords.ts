import type { TaxDoubt } from '@/data/invoices'
import { useTranslation } from '@/i18n'

/** What an invoice most likely says wrongly of its tax. */
export function useTaxDoubtWords(): Readonly<Record<TaxDoubt, string>> {
  const { t } = useTranslation()
  return {
    smallBusinessWithTax: t(
      'invoices.doubt.smallBusiness',
      'You are a small business, but this invoice shows VAT. You would owe it to the tax office.',
    ),
    noLongerSmall: t(
      'invoices.doubt.noLongerSmall',
      'You are no small business any more, but this invoice shows no VAT. For work since then you owe it all the same.',
    ),
    wrongTreatment: t(
      'invoices.doubt.treatment',
      "The tax treatment does not fit the country of the customer's address.",
    ),
    taxedAbroad: t(
      'invoices.doubt.taxedAbroad',
      'The customer is a business abroad, but this invoice shows German VAT.',
    ),
  }
}
