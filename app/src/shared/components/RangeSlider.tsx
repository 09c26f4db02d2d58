import { type ReactNode, useId } from 'react'
import './RangeSlider.css'

interface RangeSliderProps {
  label: ReactNode
  value: number
  min: number
  max: number
  /** The value in words: shown, and read aloud. */
  text: string
  onChange: (value: number) => void
}

/** A number on an engraved scale. */
export function RangeSlider({ label, value, min, max, text, onChange }: RangeSliderProps) {
  const id = useId()
  return (
    <div className="range-slider">
      <label htmlFor={id}>{label}</label>
      <output htmlFor={id} aria-live="off">
        {text}
      </output>
      <input
        id={id}
        type="range"
        min={min}
        max={max}
        value={value}
        aria-valuetext={text}
        onChange={({ target }) => onChange(Number(target.value))}
      />
    </div>
  )
}
