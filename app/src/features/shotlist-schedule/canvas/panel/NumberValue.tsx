import { useState } from 'react'
import { TextField } from '@/shared/components'

interface NumberValueProps {
  label: string
  unit: string
  value: number | undefined
  /** Undefined when the field was emptied. */
  onChange: (value: number | undefined) => void
  isCompact?: boolean
}

/** A measure: saved when the field is left, so that "1" on the way to "150" moves nothing. */
export function NumberValue({ label, unit, value, onChange, isCompact }: NumberValueProps) {
  const [typed, setTyped] = useState<string | null>(null)
  const shown = value === undefined ? '' : String(Math.round(value * 100) / 100)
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
      value={typed ?? shown}
      onChange={setTyped}
      onBlur={commit}
      onKeyDown={(event) => event.key === 'Enter' && commit()}
    />
  )
}
