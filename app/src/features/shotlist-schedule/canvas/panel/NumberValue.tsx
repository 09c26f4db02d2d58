import { useState } from 'react'
import { useTranslation } from '@/i18n'
import { TextField } from '@/shared/components'
import { numberFormat } from '@/shared/utils/numberFormat'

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

/** A measure: saved when the field is left, so that "1" on the way to "150" moves nothing. */
export function NumberValue({ label, unit, value, onChange, isCompact, placeholder }: NumberValueProps) {
  const [typed, setTyped] = useState<string | null>(null)
  const { locale } = useTranslation()
  const format = numberFormat(locale, { maximumFractionDigits: 2, useGrouping: false })
  const shown = value === undefined ? '' : format.format(value)
  const commit = () => {
    if (typed !== null && typed !== shown) {
      const next = Number.parseFloat(typed.replace(',', '.'))
      if (!typed.trim()) onChange(undefined)
      else if (Number.isFinite(next)) onChange(next)
    }
    setTyped(null)
  }
  return (
    <TextField
      {...(isCompact ? { 'aria-label': label } : { label })}
      inputMode="decimal"
      suffix={unit}
      {...(placeholder && { placeholder })}
      value={typed ?? shown}
      onChange={setTyped}
      onBlur={commit}
      onKeyDown={(event) => event.key === 'Enter' && commit()}
    />
  )
}
