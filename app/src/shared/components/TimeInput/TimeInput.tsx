import { Clock } from 'lucide-react'
import { memo, type ReactNode, useRef, useState } from 'react'
import { useTranslation } from '@/i18n'
import { classNames } from '@/shared/utils/classNames'
import { Field, type FieldProps } from '../Field'
import { Popover } from '../Popover'
import { TimeWheels } from './TimeWheels'
import { type TimeInputOptions, useTimeInput } from './useTimeInput'
import './TimeInput.css'

interface TimeInputProps extends FieldProps, TimeInputOptions {
  placeholder?: string
}

/** A time of day; typing 645 is enough. ↑ ↓ count five minutes, with Shift an hour; Alt with ↓ opens the wheels. */
export function TimeInput({ placeholder = '--:--', error, ...rest }: TimeInputProps) {
  const { value, onChange, minuteStep = 5, onFocus, onBlur, disabled, ...field } = rest
  const [isOpen, setIsOpen] = useState(false)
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
            onKeyDown={(event) => {
              if (event.altKey && event.key === 'ArrowDown') {
                event.preventDefault()
                setIsOpen(true)
              } else time.handleInputKeyDown(event)
            }}
          />
          <WheelsButton {...{ isOpen, disabled }} onOpenChange={setIsOpen}>
            {isOpen && <TimeWheels {...{ value, onChange, minuteStep }} onClose={() => setIsOpen(false)} />}
          </WheelsButton>
        </span>
      )}
    </Field>
  )
}

interface WheelsButtonProps {
  isOpen: boolean
  onOpenChange: (isOpen: boolean) => void
  disabled: boolean | undefined
  /** The wheels while they are open. */
  children: ReactNode
}

/** Closed, it is not drawn anew with each typed time. */
const WheelsButton = memo(function WheelsButton({
  isOpen,
  onOpenChange,
  disabled,
  children,
}: WheelsButtonProps) {
  const { t } = useTranslation()
  const last = useRef(children)
  if (children) last.current = children // the last content stays while the panel fades
  return (
    <Popover
      label={t('ui.time.choose', 'Choose time')}
      align="end"
      className="ui-wheels-panel"
      isOpen={isOpen}
      onOpenChange={onOpenChange}
      trigger={
        <button
          type="button"
          className="ui-field-button"
          // The field has the keys; one more stop in each row would only slow them down.
          tabIndex={-1}
          aria-label={t('ui.time.choose', 'Choose time')}
          disabled={disabled}
        >
          <Clock />
        </button>
      }
    >
      {last.current}
    </Popover>
  )
})
