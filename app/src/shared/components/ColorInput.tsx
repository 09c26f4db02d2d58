/*
 * Wraps the browser's own colour input: the caller holds the value, and the ReadOnly context greys
 * it out for everything below it.
 */
import { use } from 'react'
import { ReadOnly } from '@/shared/contexts/readOnly'
import './ColorInput.css'

interface ColorInputProps {
  label: string
  /** "#336699" */
  value: string
  onChange: (color: string) => void
}

export const ColorInput = ({ label, value, onChange }: ColorInputProps) => (
  <input
    type="color"
    className="ui-color-input"
    aria-label={label}
    disabled={use(ReadOnly)}
    value={value}
    onChange={({ target }) => onChange(target.value)}
  />
)
