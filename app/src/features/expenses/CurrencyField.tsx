import { type ComponentProps, useMemo } from 'react'
import { useTranslation } from '@/i18n'
import { Combobox } from '@/shared/components'

/** What most receipts say. All other currencies follow, as people shoot everywhere. */
const usual = ['EUR', 'USD', 'GBP', 'CHF', 'DKK', 'SEK', 'NOK', 'PLN', 'CZK', 'HUF', 'CAD', 'AUD', 'JPY']

type CurrencyFieldProps = Omit<
  ComponentProps<typeof Combobox<string>>,
  'label' | 'options' | 'value' | 'onChange' | 'required'
> & {
  value: string
  onChange: (code: string) => void
}

/** The currency of a receipt, found by its letters or its name. */
export function CurrencyField({ value, onChange, ...field }: CurrencyFieldProps) {
  const { t, locale } = useTranslation()
  const options = useMemo(() => {
    const names = new Intl.DisplayNames(locale, { type: 'currency' })
    const known = [...new Set([...usual, ...Intl.supportedValuesOf('currency')])].map((code) => {
      const name = names.of(code)
      return { value: code, label: code, detail: name, keywords: name }
    })
    // Older receipts may name one that nobody knows.
    return known.some((option) => option.value === value) ? known : [{ value, label: value }, ...known]
  }, [locale, value])
  return (
    <Combobox
      {...field}
      label={t('expenses.field.currency', 'Currency')}
      required
      value={value}
      options={options}
      onChange={(code) => code && onChange(code)}
    />
  )
}
