import type { ComponentProps } from 'react'
import { useTranslation } from '@/i18n'
import { AmountField } from '@/shared/components/AmountField'
import { getCurrencySign } from '@/shared/utils/currency'

interface PeriodAmountsProps {
  /** Props of the field for each period. */
  fieldOf: (
    period: 'day' | 'week' | 'month',
  ) => Pick<ComponentProps<typeof AmountField>, 'value' | 'onChange' | 'error'>
}

/** What gear costs a day, a week and a month. */
export function PeriodAmounts({ fieldOf }: PeriodAmountsProps) {
  const { t, locale } = useTranslation()
  const suffix = getCurrencySign(locale)
  return (
    <>
      <AmountField label={t('ownedGear.day', 'Day')} suffix={suffix} {...fieldOf('day')} />
      <AmountField label={t('ownedGear.week', 'Week')} suffix={suffix} {...fieldOf('week')} />
      <AmountField label={t('ownedGear.month', 'Month')} suffix={suffix} {...fieldOf('month')} />
    </>
  )
}
