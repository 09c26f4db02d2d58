/*
 * Wraps an amount field that counts in millimetres, whatever unit the caller stores. The value is
 * multiplied on its way in and divided on its way out, while reading and writing the text follow
 * the unit shown.
 */
import type { ComponentProps } from 'react'
import { useUserUnits } from '@/core/state'
import { type LengthUnit, lengthFieldText, millimetres, readLength } from '@/data/camera-optics'
import { AmountField } from './AmountField'

interface LengthFieldProps
  extends Omit<ComponentProps<typeof AmountField>, 'read' | 'format' | 'suffix' | 'value' | 'onChange'> {
  /** The length, counted in `unit`. */
  value: number | null | undefined
  onChange: (value: number | null) => void
  unit: 'm' | 'mm'
}

/** A length in the user's units. Others can be typed too: "2.5 m", "250 cm" or "8'6". */
export function LengthField({ value, onChange, unit, ...field }: LengthFieldProps) {
  const isMetric = useUserUnits() === 'metric'
  // Imperial users see feet for metres and inches for millimetres; the caller still gets its own
  // `unit`.
  const shown: LengthUnit = isMetric ? unit : unit === 'm' ? 'ft' : 'in'
  return (
    <AmountField
      {...field}
      suffix={shown === 'ft' ? undefined : shown}
      value={typeof value === 'number' ? value * millimetres[unit] : value}
      onChange={(mm) => onChange(mm === null ? null : Math.round(mm * 10) / 10 / millimetres[unit])}
      read={(text) => readLength(text, shown)}
      format={(mm, locale) => lengthFieldText(mm, shown, locale)}
    />
  )
}
