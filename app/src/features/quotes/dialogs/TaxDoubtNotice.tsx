import type { Issuer } from '@/data/companies'
import { type TaxDoubt, usualTreatment, withTax } from '@/data/invoices'
import type { Quote } from '@/data/records/customerQuotes'
import { useTranslation } from '@/i18n'
import { Button, Notice } from '@/shared/components'

interface TaxDoubtNoticeProps {
  doubt: TaxDoubt
  quote: Quote
  issuer: Issuer
  onChange: (fields: Partial<Quote>) => void
}

/** Asks about the tax of a quote before its customer reads a sum that the invoice can't keep. */
export function TaxDoubtNotice({ doubt, quote, issuer, onChange }: TaxDoubtNoticeProps) {
  const { t } = useTranslation()
  const texts: Record<TaxDoubt, string> = {
    smallBusinessWithTax: t(
      'quotes.send.smallBusiness',
      'You are a small business, but this quote shows VAT. You would owe it to the tax office.',
    ),
    noLongerSmall: t(
      'quotes.send.noLongerSmall',
      'You are no small business any more, but this quote shows no VAT. You would owe it all the same.',
    ),
    wrongTreatment: t(
      'invoices.doubt.treatment',
      "The tax treatment does not fit the country of the customer's address.",
    ),
    taxedAbroad: t(
      'quotes.send.taxedAbroad',
      'The customer is a business abroad, but this quote shows German VAT.',
    ),
  }
  const taxTreatment = usualTreatment(quote, issuer)
  const isTaxed = taxTreatment === 'standard'
  const fix = () =>
    onChange(isTaxed ? withTax(quote, issuer) : { taxTreatment, intraCommunityKind: 'services' })
  return (
    <Notice
      tone="warning"
      actions={
        <Button size="sm" onClick={fix}>
          {isTaxed ? t('invoices.doubt.withTax', 'Show VAT') : t('invoices.doubt.withoutTax', 'Show no VAT')}
        </Button>
      }
    >
      {texts[doubt]}
    </Notice>
  )
}
