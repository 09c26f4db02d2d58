import { type ComponentProps, useState } from 'react'

interface NumberInputProps extends Omit<ComponentProps<'input'>, 'value' | 'type'> {
  value?: number | string | null
  /** Ignored: it is always a number input. */
  type?: string
}

/** Shows what somebody types as it is, whatever the owner makes of it, until focus leaves. */
export function NumberInput({ value, onChange, onBlur, type: _, ...rest }: NumberInputProps) {
  const [typed, setTyped] = useState<string | null>(null)
  return (
    <input
      {...rest}
      type="number"
      value={typed ?? value ?? ''}
      onChange={(event) => {
        setTyped(event.target.value)
        onChange?.(event)
      }}
      onBlur={(event) => {
        setTyped(null)
        onBlur?.(event)
      }}
    />
  )
}
