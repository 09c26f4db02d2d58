import { useIssuer } from '@/core/companies'
import type { TaxTreatment } from '@/data/records/invoices'
import { useTranslation } from '@/i18n'

/** What the ways to charge tax, or none, are called. Only German businesses read of German law. */
export function useTaxTreatmentName() {
  const { t } = useTranslation()
  const { countryCode } = useIssuer()
  const names: Readonly<Record<TaxTreatment, string>> = {
    standard: t('invoices.tax.standard', 'Standard'),
    reverse_charge: t('invoices.tax.reverseCharge', 'Business in the EU: they pay the VAT'),
    outside_eu: t('invoices.tax.outsideEu', 'Customer outside the EU'),
    kleinunternehmer:
      countryCode === 'DE'
        ? t('invoices.tax.smallBusiness', 'Small business (§ 19 UStG)')
        : t('invoices.tax.smallElsewhere', 'Small business'),
  }
  return (treatment: TaxTreatment): string => names[treatment]
}
