import { type ChangeEvent, type FocusEvent, type KeyboardEvent, use, useRef, useState } from 'react'
import { InDraft } from '@/shared/contexts/inDraft'
import { SavesAtOnce } from '@/shared/contexts/savesAtOnce'
import { holdSubmit } from '@/shared/utils/holdSubmit'
import {
  formatTime,
  isCompleteTime,
  isImpossibleTime,
  parseTime,
  sanitizeTimeText,
  stepTime,
} from './timeInputUtils'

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
  // What somebody types; null while nobody does: then the field follows the value, which another device may change.
  const [draft, setDraft] = useState<string | null>(null)
  const before = useRef(value)
  /** Escape belongs to the form or panel around the field. */
  const leavesEscape = [use(InDraft), use(SavesAtOnce)].includes(true)
  /** Whether what is typed is no whole time yet. */
  const isPending = useRef(false)
  /** What somebody typed though no day has that time, and the time that stays in its place. */
  const [impossible, setImpossible] = useState<{ typed: string; kept: string } | null>(null)
  const displayValue = draft ?? value ?? ''
  const commit = (next: string) => {
    if (next !== value) onChange(next)
  }
  const noteImpossible = (text: string) =>
    setImpossible(isImpossibleTime(text) ? { typed: text, kept: value } : null)
  const edit = (text: string, time: string | null) => {
    if (draft === null) before.current = value ?? ''
    setDraft(text)
    isPending.current = time === null
    noteImpossible(isCompleteTime(text) ? text : '')
    if (time !== null) commit(time)
  }

  /** Takes a time that is typed in part, such as "7". */
  const settle = () => {
    if (isPending.current) {
      const time = isImpossibleTime(draft) ? null : parseTime(draft)
      if (time) commit(formatTime(time))
      else if (!draft?.trim()) commit('')
    }
    if (draft !== null) noteImpossible(draft)
    isPending.current = false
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
      const next = stepTime(isImpossibleTime(displayValue) ? value : displayValue, step)
      // A focused field is laid out as soon as it gets a text: after all that follows from it the whole page would be.
      event.currentTarget.value = next
      edit(next, next)
    } else if (event.key === 'Enter') {
      event.preventDefault()
      if (isImpossibleTime(draft)) {
        // Where Enter leads on, nobody would read what is wrong here.
        event.stopPropagation()
        settle()
        event.currentTarget.select()
      } else event.currentTarget.blur()
    } else if (event.key === 'Escape' && !leavesEscape && draft !== null && draft !== before.current) {
      event.preventDefault()
      event.stopPropagation()
      edit(before.current, before.current)
    }
  }

  return {
    displayValue,
    /** Set until there is another time. */
    impossible: impossible?.kept === value ? impossible.typed : null,
    handleInputChange: (event: ChangeEvent<HTMLInputElement>) => {
      const text = sanitizeTimeText(event.target.value)
      const time = isCompleteTime(text) && !isImpossibleTime(text) && parseTime(text)
      edit(text, time ? formatTime(time) : null)
    },
    handleInputFocus: (event: FocusEvent<HTMLInputElement>) => onFocus?.(event),
    handleInputBlur: (event: FocusEvent<HTMLInputElement>) => {
      if (isImpossibleTime(draft)) holdSubmit(event.target)
      settle()
      setDraft(null)
      onBlur?.(event)
    },
    handleInputKeyDown,
  }
}
