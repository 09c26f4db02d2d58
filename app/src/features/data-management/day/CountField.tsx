import { Field, NumberInput } from '@/shared/components'

interface CountFieldProps {
  label: string
  value: number
  onChange: (value: number) => void
}

/** A number from 1 on; a field that is empty for a moment changes nothing. */
export const CountField = ({ label, value, onChange }: CountFieldProps) => (
  <Field label={label}>
    {(control) => (
      <span className="ui-field">
        <NumberInput
          {...control}
          min={1}
          step={1}
          value={value}
          onChange={({ target }) => {
            const count = Number(target.value)
            if (Number.isInteger(count) && count >= 1) onChange(count)
          }}
        />
      </span>
    )}
  </Field>
)
