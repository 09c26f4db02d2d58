import { Clock } from 'lucide-react'
import { use, useState } from 'react'
import { useTranslation } from '@/i18n'
import { ReadOnly } from '@/shared/contexts/readOnly'
import { classNames } from '@/shared/utils/classNames'
import { Field, type FieldProps } from '../Field'
import { FieldPanel } from '../FieldPanel'
import { TimeWheels } from './TimeWheels'
import { type TimeInputOptions, useTimeInput } from './useTimeInput'
import './TimeInput.css'

interface TimeInputProps extends FieldProps, TimeInputOptions {
  placeholder?: string
}

/** A time of day; typing 645 is enough. ↑ ↓ count five minutes, with Shift an hour; Alt with ↓ opens the wheels. */
export function TimeInput({ placeholder = '--:--', error: given, ...rest }: TimeInputProps) {
  const { value, onChange, minuteStep = 5, onFocus, onBlur, disabled, ...field } = rest
  const { t } = useTranslation()
  const isReadOnly = use(ReadOnly)
  const [isOpen, setIsOpen] = useState(false)
  const time = useTimeInput({
    value,
    onChange,
    minuteStep,
    onFocus,
    onBlur,
    disabled: disabled || isReadOnly,
  })
  const error =
    given ||
    (time.impossible &&
      t('ui.time.impossible', 'There is no {time}. Check the time.', { time: time.impossible }))
  return (
    <Field {...field} error={error}>
      {(control) => (
        <span
          className={classNames(
            'ui-field ui-time',
            error && 'is-invalid',
            disabled && 'is-disabled',
            isReadOnly && 'is-static',
          )}
        >
          <input
            {...control}
            type="text"
            inputMode="numeric"
            autoComplete="off"
            placeholder={placeholder}
            disabled={disabled}
            readOnly={isReadOnly}
            value={time.displayValue}
            onChange={time.handleInputChange}
            onFocus={(event) => {
              event.target.select() // What is typed next replaces the old time.
              time.handleInputFocus(event)
            }}
            onBlur={time.handleInputBlur}
            onKeyDown={(event) => {
              if (event.altKey && event.key === 'ArrowDown' && !isReadOnly) {
                event.preventDefault()
                setIsOpen(true)
              } else time.handleInputKeyDown(event)
            }}
          />
          <FieldPanel
            icon={Clock}
            label={t('ui.time.choose', 'Choose time')}
            className="ui-wheels-panel"
            isOpen={isOpen}
            onOpenChange={setIsOpen}
            disabled={disabled || isReadOnly}
          >
            {isOpen && <TimeWheels {...{ value, onChange, minuteStep }} onClose={() => setIsOpen(false)} />}
          </FieldPanel>
        </span>
      )}
    </Field>
  )
}
