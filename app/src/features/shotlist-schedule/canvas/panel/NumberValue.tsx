import { useState } from 'react'
import { useUserUnits } from '@/core/state'
import { lengthFieldText, readLength } from '@/data/camera-optics'
import { useTranslation } from '@/i18n'
import { TextField } from '@/shared/components'
import { numberFormat } from '@/shared/utils/numberFormat'
import { readNumber } from '@/shared/utils/readAmount'

interface NumberValueProps {
  label: string
  unit: string
  value: number | undefined
  /** Undefined when the field was emptied. */
  onChange: (value: number | undefined) => void
  isCompact?: boolean
  /** What holds while nothing was typed. */
  placeholder?: string
}

/** Measures of a place follow the units of the user; lenses are in millimetres everywhere. */
const factors: Readonly<Record<string, number>> = { m: 1000, cm: 10 }

/** A measure: saved when the field is left, so that "1" on the way to "150" moves nothing. */
export function NumberValue({ label, unit, value, onChange, isCompact, placeholder }: NumberValueProps) {
  const [typed, setTyped] = useState<string | null>(null)
  const { locale } = useTranslation()
  const format = numberFormat(locale, { maximumFractionDigits: 2, useGrouping: false })
  const factor = factors[unit] ?? 0
  const isFeet = useUserUnits() === 'imperial' && factor > 0
  const write = (number: number) =>
    isFeet ? lengthFieldText(number * factor, 'ft', locale) : format.format(number)
  const read = (text: string) => {
    if (isFeet) return (readLength(text, 'ft') ?? Number.NaN) / factor
    // Lamps have "5,600 K" on them. Nobody measures a thousand metres here, but some write "1.250".
    return factor ? Number.parseFloat(text.replace(',', '.')) : readNumber(text, locale)
  }
  const shown = value === undefined ? '' : write(value)
  const commit = () => {
    if (typed !== null && typed !== shown) {
      const next = read(typed)
      if (!typed.trim()) onChange(undefined)
      else if (next !== undefined && Number.isFinite(next)) onChange(next)
    }
    setTyped(null)
  }
  return (
    <TextField
      {...(isCompact ? { 'aria-label': label } : { label })}
      inputMode={isFeet ? 'text' : 'decimal'}
      suffix={isFeet ? undefined : unit}
      {...(placeholder && { placeholder })}
      value={typed ?? shown}
      onChange={setTyped}
      onBlur={commit}
      onKeyDown={(event) => event.key === 'Enter' && commit()}
    />
  )
}
