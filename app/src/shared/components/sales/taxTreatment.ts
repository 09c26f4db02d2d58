import type { TaxTreatment } from '@/data/records/invoices'
import { useTranslation } from '@/i18n'

/** What the ways to charge tax, or none, are called. */
export function useTaxTreatmentName() {
  const { t } = useTranslation()
  const names: Readonly<Record<TaxTreatment, string>> = {
    standard: t('invoices.tax.standard', 'Standard'),
    reverse_charge: t('invoices.tax.reverseCharge', 'Business in the EU: they pay the VAT'),
    outside_eu: t('invoices.tax.outsideEu', 'Customer outside the EU'),
    kleinunternehmer: t('invoices.tax.smallBusiness', 'Small business (§ 19 UStG)'),
  }
  return (treatment: TaxTreatment): string => names[treatment]
}
