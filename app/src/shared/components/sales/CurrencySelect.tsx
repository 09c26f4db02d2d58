import { CURRENCIES } from '@/data/invoices'
import { useTranslation } from '@/i18n'
import { showToast } from '@/shared/services/showToast'
import { Select } from '..'

interface CurrencySelectProps {
  value: string | undefined
  /** The paper has lines with prices. */
  hasPrices: boolean
  disabled?: boolean
  onChange: (currency: string) => void
}

/** The currency of a paper. Its prices are numbers that somebody agreed to: none is converted, and this says so. */
export function CurrencySelect({ value = 'EUR', hasPrices, disabled, onChange }: CurrencySelectProps) {
  const { t } = useTranslation()
  return (
    <Select
      label={t('invoices.terms.currency', 'Currency')}
      value={value}
      disabled={disabled}
      options={currencyOptions(value)}
      onChange={(currency) => {
        onChange(currency)
        if (hasPrices && currency !== value) {
          showToast({
            type: 'info',
            message: t(
              'invoices.terms.notConverted',
              'The prices are in {currency} now. None of them was converted.',
              { currency },
            ),
          })
        }
      }}
    />
  )
}

/** Papers from elsewhere may have another one, which stays. */
export const currencyOptions = (value: string) =>
  [...new Set<string>([...CURRENCIES, value])].map((code) => ({ value: code, label: code }))
