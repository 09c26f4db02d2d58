import { type KeyboardEvent, useState } from 'react'
import { readDecimal } from '@/data/camera-optics'
import { useTranslation } from '@/i18n'
import { TextField } from '@/shared/components'
import type { FieldProps } from '@/shared/components/Field'
import { numberFormat } from '@/shared/utils/numberFormat'

export interface NumberFieldProps extends FieldProps {
  /** Null for an empty field. */
  value: number | null
  /** Gets null for an empty field, and for what is no number or too small or large: nothing is reckoned with it. */
  onChange: (value: number | null) => void
  /** Stands inside the field, such as "mm". */
  unit?: string
  /** `write` says the unit too: it stands there only while somebody types. */
  writesUnit?: boolean
  min: number
  max: number
  /** How far ↑ and ↓ move the value; with Shift ten times that. */
  step?: number
  placeholder?: string
  /** The keys that phones offer. */
  inputMode?: 'numeric' | 'decimal' | 'text'
  /** Reads other notations than decimal numbers, such as feet with inches. Undefined for what can't be read. */
  read?: (text: string) => number | undefined
  write?: (value: number) => string
}

/** A field in feet gets its value back from millimetres, with other last digits. */
const isSame = (a: number | null, b: number | null) =>
  a === b || (a !== null && b !== null && Math.abs(a - b) <= Math.abs(b) * 1e-9)

/** A number that is typed as people write it. What can't be used stays in the field, with a sentence below it. */
export function NumberField({
  value,
  onChange,
  unit,
  writesUnit = false,
  min,
  max,
  step = 1,
  read = readDecimal,
  write,
  error,
  ...field
}: NumberFieldProps) {
  const { t, locale } = useTranslation()
  const decimal = numberFormat(locale, { useGrouping: false, maximumFractionDigits: 4 })
  const asText = write ?? ((number: number) => decimal.format(number))
  const [typed, setTyped] = useState<{ text: string; value: number | null } | null>(null)
  const isTyped = typed !== null && isSame(typed.value, value) // Another value means that something else has set the field since.
  const text = isTyped ? typed.text : value === null ? '' : asText(value)

  const isWithin = (number: number | undefined) => number !== undefined && number >= min && number <= max
  const type = (next: string) => {
    const number = read(next)
    const usable = isWithin(number) ? (number as number) : null
    setTyped({ text: next, value: usable })
    if (usable !== value) onChange(usable)
  }
  const handleKey = (event: KeyboardEvent<HTMLInputElement>) => {
    // The key that phones call "Done": what they show in place of their keyboard is the answer.
    if (event.key === 'Enter' && matchMedia('(pointer: coarse)').matches) event.currentTarget.blur()
    const direction = { ArrowUp: 1, ArrowDown: -1 }[event.key]
    if (!direction || value === null || !Number.isFinite(value)) return
    event.preventDefault()
    const next = value + direction * step * (event.shiftKey ? 10 : 1)
    setTyped(null)
    onChange(Math.min(max, Math.max(min, Number(next.toFixed(6)))))
  }
  const isEmpty = !text.trim()
  const isUsable = isWithin(read(text))
  const problem =
    isTyped && !isEmpty && !isUsable
      ? read(text) === undefined
        ? t('cameraTools.notNumber', 'This is not a number')
        : t('cameraTools.outOfRange', 'From {min} to {max}', { min: asText(min), max: asText(max) })
      : undefined
  return (
    <TextField
      autoComplete="off"
      enterKeyHint="done"
      inputMode={write ? 'text' : 'decimal'}
      {...field}
      error={error || problem}
      value={text}
      onChange={type}
      onKeyDown={handleKey}
      onFocus={(event) => event.target.select()}
      onBlur={() => {
        if (isUsable) setTyped(null)
      }}
      suffix={
        unit &&
        (!writesUnit || isTyped || value === null) && (
          <span role="note" aria-label={`${t('diopterCalculator.unit', 'unit')} ${unit}`}>
            {unit}
          </span>
        )
      }
    />
  )
}
