import { type ReactNode, useId } from 'react'
import './SizeSlider.css'

interface SizeSliderProps {
  label: ReactNode
  value: number
  min: number
  max: number
  /** The value in words: shown, and read aloud. */
  text: string
  onChange: (value: number) => void
}

/** A size on an engraved scale. */
export function SizeSlider({ label, value, min, max, text, onChange }: SizeSliderProps) {
  const id = useId()
  return (
    <div className="size-slider">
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
