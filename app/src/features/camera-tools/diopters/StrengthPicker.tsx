/*
 * Offers the strengths as a group of radio buttons with one tab stop, at the chosen strength. A
 * click or an arrow key reports the new strength through onChange, and the parent hands it back as
 * the value.
 */
import { type KeyboardEvent, memo, useRef } from 'react'
import { diopterStrengths } from '@/data/camera-optics'
import { useTranslation } from '@/i18n'
import { strengthText } from './diopterTexts'
import './StrengthPicker.css'

interface StrengthPickerProps {
  value: number
  onChange: (strength: number) => void
}

/** Buttons for the strength. `onChange` has to stay the same function, or each move of a slider draws them anew. */
export const StrengthPicker = memo(function StrengthPicker({ value, onChange }: StrengthPickerProps) {
  const { t } = useTranslation()
  const group = useRef<HTMLDivElement>(null)
  const handleKey = (event: KeyboardEvent) => {
    const step = { ArrowRight: 1, ArrowUp: 1, ArrowLeft: -1, ArrowDown: -1 }[event.key]
    // Other keys have no entry and keep their usual effect.
    if (!step) return
    event.preventDefault()
    const place = diopterStrengths.indexOf(value) + step
    // Adding the length before the remainder wraps both ways: from the first place, -1 becomes the
    // last, and one past the last becomes 0.
    const next = diopterStrengths[(place + diopterStrengths.length) % diopterStrengths.length]
    if (next === undefined) return
    // The focus moves along with the choice. The buttons are the group's direct children in the
    // order of diopterStrengths, so an index in the list finds its button.
    onChange(next)
    ;(group.current?.children[diopterStrengths.indexOf(next)] as HTMLElement | undefined)?.focus()
  }
  return (
    <div
      ref={group}
      role="radiogroup"
      aria-label={t('diopterCalculator.strength', 'Strength')}
      className="strength-picker"
      onKeyDown={handleKey}
    >
      {diopterStrengths.map((strength) => (
        // biome-ignore lint/a11y/useSemanticElements: a button is as large as a thumb
        <button
          key={strength}
          type="button"
          role="radio"
          aria-checked={strength === value}
          tabIndex={strength === value ? 0 : -1}
          onClick={() => onChange(strength)}
        >
          {strengthText(strength)}
        </button>
      ))}
    </div>
  )
})
