import { Check, Minus } from 'lucide-react'
import { type ComponentProps, type ReactNode, use } from 'react'
import { ReadOnly } from '@/shared/contexts/readOnly'
import { classNames } from '@/shared/utils/classNames'
import './Checkbox.css'

interface CheckboxProps
  extends Omit<ComponentProps<'input'>, 'type' | 'checked' | 'onChange' | 'children' | 'className'> {
  checked: boolean
  onChange: (checked: boolean) => void
  /** Some, but not all, of what it stands for is chosen. */
  indeterminate?: boolean
  /** The label; without one give an `aria-label`. */
  children?: ReactNode
  className?: string
}

/** A choice that holds once its form is saved; for one that holds at once take `ToggleSwitch`. */
export function Checkbox({
  checked,
  onChange,
  indeterminate = false,
  children,
  className,
  ...rest
}: CheckboxProps) {
  const isReadOnly = use(ReadOnly)
  return (
    <label className={classNames('ui-checkbox', className)}>
      <span className="ui-check" data-checked={checked || indeterminate || undefined}>
        <input
          {...rest}
          type="checkbox"
          disabled={rest.disabled || isReadOnly}
          checked={checked}
          ref={(input) => {
            if (input) input.indeterminate = indeterminate
          }}
          onChange={(event) => onChange(event.target.checked)}
        />
        {indeterminate ? <Minus /> : checked && <Check />}
      </span>
      {children}
    </label>
  )
}
