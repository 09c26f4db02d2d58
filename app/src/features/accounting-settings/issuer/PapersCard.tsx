/*
 * Sets what new papers begin with: payment terms, VAT rate, currency and language. Each control
 * shows one value of the draft and writes that one back through set. Answers from elsewhere in the
 * draft shape the card: for a Kleinunternehmer the row with the rate is left out, and where
 * vatRatesOf knows nothing of the country, a line asks for the usual rate.
 */
import { vatRatesOf } from '@/data/companies'
import { PAYMENT_TERMS } from '@/data/invoices'
import { useTranslation } from '@/i18n'
import { Select } from '@/shared/components'
import { AmountField } from '@/shared/components/AmountField'
import { LanguageChoice } from '@/shared/components/LanguageChoice'
import { SettingsCard, SettingsRow } from '@/shared/components/SettingsCard'
import { currencyOptions, usePaymentTermsName } from '@/shared/components/sales'
import type { IssuerForm } from '@/shared/hooks/documents/useIssuerForm'
import type { Draft } from '@/shared/hooks/forms/useDraft'
import { formatQuantity } from '@/shared/utils/quantity'

/** Texts and terms that new papers begin with. */
export function PapersCard({ form: { values, set } }: { form: Draft<IssuerForm> }) {
  const { t } = useTranslation()
  // Names the presets in the list of terms. "custom" is filtered out of that list, as this card
  // has no field in which such terms could be written.
  const termsName = usePaymentTermsName()
  // This label and the next three are each used twice: as the visible title of a row, and as the
  // name that screen readers give to the control in it. One variable for both keeps them the same.
  const terms = t('accounting.issuer.terms', 'Payment terms')
  const language = t('accounting.issuer.language', 'Language')
  const currency = t('invoices.terms.currency', 'Currency')
  // An emptied rate field gives null, which is ignored, so the last rate stays in the draft. The
  // test is for null and not for a falsy value, because 0 is a valid rate. Numbers are held
  // between 0 and 100: 190 becomes 100, -5 becomes 0, and 19 stays 19.
  const rate = t('accounting.issuer.taxRate', 'VAT in percent')
  // Leaving out the row with the rate doesn't reset it here: defaultTaxRate stays in the draft,
  // and shows again once isKleinunternehmer is off.
  return (
    <SettingsCard
      title={t('accounting.issuer.papers', 'New papers')}
      text={t('accounting.issuer.papersText', 'Customers with terms or a language of their own get those.')}
    >
      <SettingsRow title={terms}>
        <Select
          aria-label={terms}
          value={values.defaultPaymentTermsPreset}
          options={PAYMENT_TERMS.filter((preset) => preset !== 'custom').map((preset) => ({
            value: preset,
            label: termsName(preset),
          }))}
          onChange={(preset) => set({ defaultPaymentTermsPreset: preset })}
        />
      </SettingsRow>
      {!values.isKleinunternehmer && (
        <SettingsRow
          title={rate}
          description={
            !vatRatesOf(values.countryCode) &&
            t(
              'accounting.issuer.unknownRates',
              'The rates of your country aren’t known here. Enter the usual one.',
            )
          }
        >
          <AmountField
            className="narrow"
            aria-label={rate}
            value={values.defaultTaxRate}
            format={formatQuantity}
            onChange={(value) => value !== null && set({ defaultTaxRate: Math.min(100, Math.max(0, value)) })}
          />
        </SettingsRow>
      )}
      <SettingsRow title={currency}>
        <Select
          aria-label={currency}
          value={values.currency}
          options={currencyOptions(values.currency)}
          onChange={(code) => set({ currency: code })}
        />
      </SettingsRow>
      <SettingsRow title={language}>
        <LanguageChoice
          label={language}
          value={values.documentLanguage}
          onChange={(documentLanguage) => set({ documentLanguage })}
        />
      </SettingsRow>
    </SettingsCard>
  )
}
