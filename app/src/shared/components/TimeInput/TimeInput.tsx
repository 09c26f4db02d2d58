import { Clock } from 'lucide-react'
import { classNames } from '@/shared/utils/classNames'
import { Field, type FieldProps } from '../Field'
import { type TimeInputOptions, useTimeInput } from './useTimeInput'

interface TimeInputProps extends FieldProps, TimeInputOptions {
  placeholder?: string
}

/** A time of day; typing 645 is enough. ↑ ↓ count five minutes, with Shift an hour. */
export function TimeInput({ placeholder = '--:--', error, ...rest }: TimeInputProps) {
  const { value, onChange, minuteStep, onFocus, onBlur, disabled, ...field } = rest
  const time = useTimeInput({ value, onChange, minuteStep, onFocus, onBlur, disabled })
  return (
    <Field {...field} error={error}>
      {(control) => (
        <span className={classNames('ui-field ui-time', error && 'is-invalid', disabled && 'is-disabled')}>
          <input
            {...control}
            type="text"
            inputMode="numeric"
            autoComplete="off"
            placeholder={placeholder}
            disabled={disabled}
            value={time.displayValue}
            onChange={time.handleInputChange}
            onFocus={(event) => {
              event.target.select() // What is typed next replaces the old time.
              time.handleInputFocus(event)
            }}
            onBlur={time.handleInputBlur}
            onKeyDown={time.handleInputKeyDown}
          />
          <Clock />
        </span>
      )}
    </Field>
  )
}
