/*
 * Draws one round of radio buttons for colors, with the chosen color's name beside the label. It
 * keeps no state: a click or arrow key calls `onChange`, and the mark moves once the parent passes
 * the new `value`. Only the chosen button can be reached with Tab; the arrows move from there.
 */
import { findColor } from '@common/accessories/products'
import type { CSSProperties, KeyboardEvent } from 'react'
import { useTranslation } from '@/i18n'
import './ColorPicker.css'

interface ColorPickerProps {
  label: string
  colors: readonly string[]
  value: string | undefined
  onChange: (color: string) => void
}

/** The colors of a plastic; the arrow keys choose. */
export function ColorPicker({ label, colors, value, onChange }: ColorPickerProps) {
  const { locale } = useTranslation()
  // A missing or unknown value gives -1 and is shown as the first color, so one button can always
  // be reached by Tab.
  const chosen = Math.max(0, colors.indexOf(value ?? ''))
  const nameOf = (id: string | undefined) => findColor(id ?? '')?.name[locale]
  const handleKey = (event: KeyboardEvent<HTMLDivElement>) => {
    const step = { ArrowRight: 1, ArrowDown: 1, ArrowLeft: -1, ArrowUp: -1 }[event.key]
    // Other keys, Tab among them, keep their usual effect.
    if (!step) return
    event.preventDefault()
    // Adding the length keeps the sum from going negative: with five colors, left from 0 gives (0
    // - 1 + 5) % 5 = 4.
    const next = (chosen + step + colors.length) % colors.length
    onChange(colors[next] ?? '')
    // Works because the buttons are the only children, in the order of `colors`; another element
    // in the group would shift the index.
    const button = event.currentTarget.children[next]
    if (button instanceof HTMLElement) button.focus()
  }
  return (
    <div className="ui-label">
      <span className="cap">
        <span>
          {label} <b>{nameOf(colors[chosen])}</b>
        </span>
      </span>
      <div className="store-colors" role="radiogroup" aria-label={label} onKeyDown={handleKey}>
        {colors.map((id, index) => (
          // biome-ignore lint/a11y/useSemanticElements: an input has no color of its own
          <button
            key={id}
            type="button"
            role="radio"
            aria-checked={index === chosen}
            aria-label={nameOf(id)}
            title={nameOf(id)}
            tabIndex={index === chosen ? 0 : -1}
            style={{ '--plastic': findColor(id)?.rgb } as CSSProperties}
            onClick={() => onChange(id)}
          />
        ))}
      </div>
    </div>
  )
}
