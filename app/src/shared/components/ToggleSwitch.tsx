import { type MouseEvent, type ReactNode, use, useId } from 'react'
import { ReadOnly } from '@/shared/contexts/readOnly'
import { classNames } from '@/shared/utils/classNames'
import './ToggleSwitch.css'

interface ToggleSwitchProps {
  id?: string
  checked: boolean
  /** Gets the click; the caller flips the value. It applies at once, so there is no Save beside it. */
  onChange: (event: MouseEvent<HTMLButtonElement>) => void
  label?: ReactNode
  /** The accessible name where no label is shown. */
  'aria-label'?: string
  disabled?: boolean
  className?: string
}

/** Switches something on or off at once. */
export function ToggleSwitch({
  id,
  checked,
  onChange,
  label,
  'aria-label': name,
  disabled,
  className,
}: ToggleSwitchProps) {
  const ownId = useId()
  const isReadOnly = use(ReadOnly)
  const switchId = id ?? ownId
  return (
    <span className={classNames('ui-toggle', className)}>
      {label && (
        <label htmlFor={switchId} className="grow">
          {label}
        </label>
      )}
      <button
        type="button"
        id={switchId}
        role="switch"
        aria-checked={checked}
        aria-label={name ?? (typeof label === 'string' ? label : undefined)}
        disabled={disabled || isReadOnly}
        onClick={onChange}
      >
        <span className="ui-switch" />
      </button>
    </span>
  )
}
