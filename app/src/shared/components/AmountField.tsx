import { type ComponentProps, useRef, useState } from 'react'
import { useTranslation } from '@/i18n'
import { TextField } from '@/shared/components'
import { formatAmount, readAmount } from '@/shared/utils/readAmount'

interface AmountFieldProps
  extends Omit<ComponentProps<typeof TextField>, 'value' | 'onChange' | 'type' | 'inputMode'> {
  /** The amount; null and undefined show an empty field. */
  value: number | null | undefined
  /** Called with the new amount, or with null once the field is empty. */
  onChange: (value: number | null) => void
  /** Reads and writes figures that are no money, such as quantities. */
  read?: (text: string, locale: string) => number | undefined
  format?: (value: number, locale: string) => string
}

/**
 * A field for money, as people write it in their language. It keeps what somebody types until focus leaves. The first
 * click selects the figure: what is typed then replaces it, in place of standing beside it.
 */
export function AmountField({
  value,
  onChange,
  read = readAmount,
  format = formatAmount,
  onBlur,
  onClick,
  ...rest
}: AmountFieldProps) {
  const { locale } = useTranslation()
  const [typed, setTyped] = useState<string | null>(null)
  const wasClicked = useRef(false)
  const shown = typeof value === 'number' ? format(value, locale) : ''
  return (
    <TextField
      autoComplete="off"
      {...rest}
      inputMode="decimal"
      value={typed ?? shown}
      onChange={(text) => {
        setTyped(text)
        const amount = read(text, locale)
        if (amount !== undefined) onChange(amount)
        else if (!text.trim()) onChange(null)
      }}
      onClick={(event) => {
        const { currentTarget: field } = event
        const isMarked = field.selectionStart !== field.selectionEnd
        if (!wasClicked.current && typed === null && !isMarked) field.select()
        wasClicked.current = true
        onClick?.(event)
      }}
      onBlur={(event) => {
        wasClicked.current = false
        setTyped(null)
        onBlur?.(event)
      }}
    />
  )
}
