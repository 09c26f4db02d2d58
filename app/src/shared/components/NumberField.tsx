/*
 * Puts a number input into a labelled field and hands its owner a number or null instead of the
 * event.
 */
import { Field } from './Field'
import { NumberInput } from './NumberInput'

interface NumberFieldProps {
  label: string
  value: number | null | undefined
  onChange: (value: number | null) => void
  unit?: string
  placeholder?: string
  step?: number | 'any'
}

/** A field for a number above zero, or none. */
export function NumberField({ label, value, onChange, unit, placeholder, step = 'any' }: NumberFieldProps) {
  return (
    <Field label={label}>
      {(control) => (
        <span className="ui-field">
          <NumberInput
            {...control}
            min={0}
            step={step}
            inputMode="decimal"
            placeholder={placeholder}
            value={value}
            onChange={(event) => {
              const number = event.target.valueAsNumber
              // An empty input gives NaN, and NaN >= 0 is false, so the owner gets null. A typed
              // -3 ends the same way, since min doesn't stop typing; 0 stays 0.
              onChange(number >= 0 ? number : null)
            }}
          />
          {unit && <span className="muted">{unit}</span>}
        </span>
      )}
    </Field>
  )
}
