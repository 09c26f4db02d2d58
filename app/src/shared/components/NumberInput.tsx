import {
  type ComponentProps,
  type FocusEvent,
  type KeyboardEvent,
  use,
  useState,
  type WheelEvent,
} from 'react'
import { useTranslation } from '@/i18n'
import { ReadOnly } from '@/shared/contexts/readOnly'

interface NumberInputProps extends Omit<ComponentProps<'input'>, 'value' | 'type'> {
  value?: number | string | null
  /** Ignored: it is always a number input. */
  type?: string
}

/** Shows what somebody types as it is, whatever the owner makes of it, until focus leaves. */
export function NumberInput({
  value,
  onChange,
  onBlur,
  onKeyDown,
  onWheel,
  type: _,
  ...rest
}: NumberInputProps) {
  const { locale } = useTranslation()
  const isReadOnly = use(ReadOnly)
  const [typed, setTyped] = useState<string | null>(null)

  const handleKey = (event: KeyboardEvent<HTMLInputElement>) => {
    onKeyDown?.(event)
    // A browser in English drops the German comma: 1,5 would become 15.
    const isComma = event.key === ',' && locale === 'de' && !event.defaultPrevented
    if (isComma && document.execCommand?.('insertText', false, '.')) event.preventDefault()
  }
  const handleWheel = (event: WheelEvent<HTMLInputElement>) => {
    onWheel?.(event)
    event.currentTarget.blur() // Scrolling the page would count the number up or down.
  }
  const handleBlur = (event: FocusEvent<HTMLInputElement>) => {
    // What is no number, such as a lone minus, has no value that a new one could replace.
    if (event.target.validity?.badInput) event.target.value = ''
    setTyped(null)
    onBlur?.(event)
  }
  return (
    <input
      {...rest}
      type="number"
      readOnly={rest.readOnly || isReadOnly}
      value={typed ?? value ?? ''}
      onChange={(event) => {
        setTyped(event.target.value)
        onChange?.(event)
      }}
      onBlur={handleBlur}
      onKeyDown={handleKey}
      onWheel={handleWheel}
    />
  )
}
