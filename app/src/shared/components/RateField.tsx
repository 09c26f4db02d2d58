import type { ComponentProps } from 'react'
import { useTranslation } from '@/i18n'
import { readNumber } from '@/shared/utils/readAmount'
import { AmountField } from './AmountField'

export const rateText = (rate: number, locale: string) =>
  new Intl.NumberFormat(locale, { maximumFractionDigits: 6 }).format(rate)

interface RateFieldProps
  extends Omit<ComponentProps<typeof AmountField>, 'label' | 'read' | 'format' | 'onChange'> {
  currency: string
  /** Called with undefined for what is no rate. */
  onChange: (rate: number | undefined) => void
}

/** What one unit of another currency is worth in euros. */
export function RateField({ currency, onChange, ...rest }: RateFieldProps) {
  const { t } = useTranslation()
  return (
    <AmountField
      {...rest}
      label={t('expenses.field.rate', '1 {currency} in €', { currency })}
      read={readNumber}
      format={rateText}
      onChange={(rate) => onChange(rate && rate > 0 ? rate : undefined)}
    />
  )
}
