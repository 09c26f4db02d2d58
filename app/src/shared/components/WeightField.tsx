import type { ComponentProps } from 'react'
import { useUserUnits } from '@/core/state'
import { useTranslation } from '@/i18n'
import { readWeight, type WeightUnit, weightFieldText } from '@/shared/utils/formatWeight'
import { AmountField } from './AmountField'

interface WeightFieldProps
  extends Omit<ComponentProps<typeof AmountField>, 'read' | 'format' | 'suffix' | 'value' | 'onChange'> {
  /** The weight in kilograms, or in grams where `unit` says so. */
  value: number | null | undefined
  onChange: (value: number | null) => void
  unit?: 'kg' | 'g'
  /** The weight that holds while nothing was typed. */
  usual?: number | null | undefined
}

/** A weight in the user's units. Others can be typed too: "12 kg" or "26 lb". */
export function WeightField({ value, onChange, unit = 'kg', usual, ...field }: WeightFieldProps) {
  const shown: WeightUnit = useUserUnits() === 'metric' ? unit : 'lb'
  const weight = unit === 'kg' ? 1000 : 1
  const { locale } = useTranslation()
  return (
    <AmountField
      {...field}
      {...(usual && { placeholder: weightFieldText(usual * weight, locale, shown) })}
      suffix={shown}
      value={typeof value === 'number' ? value * weight : value}
      onChange={(grams) => onChange(grams === null ? null : grams / weight)}
      read={(text, locale) => readWeight(text, locale, shown)}
      format={(grams, locale) => weightFieldText(grams, locale, shown)}
    />
  )
}
