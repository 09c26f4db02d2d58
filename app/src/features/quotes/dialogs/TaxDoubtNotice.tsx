import type { Issuer } from '@/data/companies'
import { type TaxDoubt, usualTreatment, withRates } from '@/data/invoices'
import type { Quote } from '@/data/records/customerQuotes'
import { useTranslation } from '@/i18n'
import { Button, Notice } from '@/shared/components'
import { useTaxDoubtWords } from '@/shared/components/sales'

interface TaxDoubtNoticeProps {
  doubt: TaxDoubt
  quote: Quote
  issuer: Issuer
  onChange: (fields: Partial<Quote>) => void
}

/** Asks about the tax of a quote before its customer reads a sum that the invoice can't keep. */
export function TaxDoubtNotice({ doubt, quote, issuer, onChange }: TaxDoubtNoticeProps) {
  const { t } = useTranslation()
  const words = useTaxDoubtWords('quote')
  const taxTreatment = usualTreatment(quote, issuer)
  const isTaxed = taxTreatment === 'standard'
  const fix = () =>
    onChange(
      isTaxed ? withRates(quote, { taxTreatment }, issuer) : { taxTreatment, intraCommunityKind: 'services' },
    )
  return (
    <Notice
      tone="warning"
      actions={
        <Button size="sm" onClick={fix}>
          {isTaxed ? t('invoices.doubt.withTax', 'Show VAT') : t('invoices.doubt.withoutTax', 'Show no VAT')}
        </Button>
      }
    >
      {words[doubt]}
    </Notice>
  )
}
