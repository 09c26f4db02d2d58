import { type ChangeEvent, type FocusEvent, type KeyboardEvent, useRef, useState } from 'react'
import { formatTime, isCompleteTime, parseTime, sanitizeTimeText, stepTime } from './timeInputUtils'

export interface TimeInputOptions {
  /** "06:45", or the empty text for no time. */
  value: string
  onChange: (value: string) => void
  minuteStep?: number
  onFocus?: (event: FocusEvent<HTMLInputElement>) => void
  onBlur?: (event: FocusEvent<HTMLInputElement>) => void
  disabled?: boolean
}

export function useTimeInput({
  value,
  onChange,
  minuteStep = 5,
  onFocus,
  onBlur,
  disabled = false,
}: TimeInputOptions) {
  // Null while nobody edits.
  const [draft, setDraft] = useState<string | null>(null)
  const before = useRef(value)
  const displayValue = draft ?? value ?? ''
  const commit = (next: string) => {
    if (next !== value) onChange(next)
  }

  const handleInputKeyDown = (event: KeyboardEvent<HTMLInputElement>) => {
    if (disabled) return
    const small = event.shiftKey ? 60 : minuteStep
    const steps: Record<string, number> = {
      ArrowUp: small,
      ArrowDown: -small,
      PageUp: 60,
      PageDown: -60,
    }
    const step = steps[event.key]
    if (step) {
      event.preventDefault()
      const next = stepTime(displayValue, step)
      // A focused field is laid out as soon as it gets a text: after all that follows from it the whole page would be.
      event.currentTarget.value = next
      setDraft(next)
      commit(next)
    } else if (event.key === 'Enter') {
      event.preventDefault()
      event.currentTarget.blur()
    } else if (event.key === 'Escape' && displayValue !== before.current) {
      event.preventDefault()
      event.stopPropagation()
      setDraft(before.current)
      commit(before.current)
    }
  }

  return {
    displayValue,
    handleInputChange: (event: ChangeEvent<HTMLInputElement>) => {
      const text = sanitizeTimeText(event.target.value)
      setDraft(text)
      const time = isCompleteTime(text) && parseTime(text)
      if (time) commit(formatTime(time))
    },
    handleInputFocus: (event: FocusEvent<HTMLInputElement>) => {
      before.current = value ?? ''
      setDraft(value ?? '')
      onFocus?.(event)
    },
    handleInputBlur: (event: FocusEvent<HTMLInputElement>) => {
      const time = parseTime(draft)
      if (time) commit(formatTime(time))
      else if (draft !== null && !draft.trim()) commit('')
      setDraft(null)
      onBlur?.(event)
    },
    handleInputKeyDown,
  }
}
