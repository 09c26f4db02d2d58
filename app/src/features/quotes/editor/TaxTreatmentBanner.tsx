import type { Issuer } from '@/data/companies'
import { resolveQuoteTaxTreatment } from '@/data/quotes/legal'
import type { Quote } from '@/data/records/customerQuotes'
import { useTranslation } from '@/i18n'
import { Button, Notice } from '@/shared/components'
import { useTaxTreatmentName } from '@/shared/components/sales'

interface TaxTreatmentBannerProps {
  quote: Quote
  seller: Pick<Issuer, 'ustIdNr' | 'countryCode'>
  isValidating: boolean
  /** Checks the VAT id; missing where nobody can ask for that. */
  onValidate?: (() => void) | undefined
}

/** Why a quote charges no tax, and whether the customer's VAT id is known to be right. */
export function TaxTreatmentBanner({ quote, seller, isValidating, onValidate }: TaxTreatmentBannerProps) {
  const { t } = useTranslation()
  const view = resolveQuoteTaxTreatment(quote, seller.countryCode)
  const nameOf = useTaxTreatmentName()
  if (view.treatment === 'standard') return null
  const german = {
    reverse_charge: t('quotes.legal.tax.reverse_chargeTitle', 'Reverse-charge (§ 13b UStG)'),
    kleinunternehmer: t('quotes.legal.tax.kleinunternehmerTitle', 'Kleinunternehmer (§ 19 UStG)'),
    outside_eu: t('quotes.legal.tax.outside_euTitle', 'Outside EU (§ 3a UStG)'),
  }
  const title = seller.countryCode === 'DE' ? german[view.treatment] : nameOf(view.treatment)
  // The paragraphs in the titles are those of services.
  const sellsGoodsAbroad =
    view.treatment !== 'kleinunternehmer' &&
    quote.intraCommunityKind === 'goods' &&
    (quote.customerSnapshot?.countryCode || seller.countryCode) !== seller.countryCode
  return (
    <Notice
      tone={view.treatment === 'kleinunternehmer' ? 'warning' : 'info'}
      title={sellsGoodsAbroad ? t('quotes.legal.tax.goodsTitle', 'Goods sold abroad') : title}
      actions={
        view.requiresViesValidation &&
        onValidate && (
          <Button size="sm" busy={isValidating} onClick={onValidate}>
            {t('quotes.legal.tax.validate', 'Check VAT ID')}
          </Button>
        )
      }
    >
      {view.exemptionNote}
      {view.requiresViesValidation && <p>{view.viesFootnote ?? view.viesWarning}</p>}
      {view.displaySellerUstIdNr && !seller.ustIdNr && (
        <p>{t('quotes.legal.tax.ownId', 'Your own VAT ID is missing in the settings.')}</p>
      )}
    </Notice>
  )
}
