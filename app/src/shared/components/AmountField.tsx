import { type ComponentProps, useState } from 'react'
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

/** A field for money, as people write it in their language. It keeps what somebody types until focus leaves. */
export function AmountField({
  value,
  onChange,
  read = readAmount,
  format = formatAmount,
  onBlur,
  ...rest
}: AmountFieldProps) {
  const { locale } = useTranslation()
  const [typed, setTyped] = useState<string | null>(null)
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
      onBlur={(event) => {
        setTyped(null)
        onBlur?.(event)
      }}
    />
  )
}
