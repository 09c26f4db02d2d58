import { Select as Base } from '@base-ui/react/select'
import { Check, ChevronDown } from 'lucide-react'
import { type ReactNode, useMemo } from 'react'
import { classNames } from '@/shared/utils/classNames'
import { Field, type FieldProps } from './Field'
import './Menu.css'
import './Select.css'

export interface Option<Value extends string | number = string> {
  value: Value
  label: string
  /** Drawn before the label: an icon, a tape, a provider's dot. */
  icon?: ReactNode
  /** Quiet text behind the label. */
  detail?: ReactNode
  /** Further words by which a `Combobox` finds it, such as maker and other names. */
  keywords?: string
  disabled?: boolean
}

interface SelectProps<Value extends string | number> extends FieldProps {
  value: Value | null
  onChange: (value: Value) => void
  options: readonly Option<Value>[]
  placeholder?: string
  disabled?: boolean
}

/** One choice from a short list; for long ones use `Combobox`. */
export function Select<Value extends string | number = string>({
  value,
  onChange,
  options,
  placeholder,
  disabled,
  error,
  ...field
}: SelectProps<Value>) {
  const items = useMemo(() => options.map(({ value, label }) => ({ value, label })), [options])
  const chosen = options.find((option) => option.value === value)
  return (
    <Field {...field} error={error}>
      {(control) => (
        <Base.Root
          items={items}
          value={value}
          onValueChange={(next) => next !== null && onChange(next)}
          disabled={disabled}
          modal={false}
        >
          <Base.Trigger
            {...control}
            className={classNames('ui-field ui-select', error && 'is-invalid', disabled && 'is-disabled')}
          >
            {chosen?.icon}
            <Base.Value className="grow clip" placeholder={<span className="ph">{placeholder}</span>}>
              {/* By itself it takes the empty text for no choice. */}
              {chosen?.label}
            </Base.Value>
            <Base.Icon className="ui-select-icon">
              <ChevronDown />
            </Base.Icon>
          </Base.Trigger>
          <Base.Portal>
            <Base.Positioner
              className="ui-layer"
              sideOffset={4}
              collisionPadding={8}
              alignItemWithTrigger={false}
            >
              <Base.Popup className="ui-menu ui-options">
                <Base.List>
                  {options.map((option) => (
                    <Base.Item
                      key={option.value}
                      value={option.value}
                      label={option.label}
                      disabled={option.disabled}
                      className="opt"
                    >
                      {option.icon}
                      <Base.ItemText className="grow">{option.label}</Base.ItemText>
                      {option.detail && <small className="muted">{option.detail}</small>}
                      <Base.ItemIndicator>
                        <Check />
                      </Base.ItemIndicator>
                    </Base.Item>
                  ))}
                </Base.List>
              </Base.Popup>
            </Base.Positioner>
          </Base.Portal>
        </Base.Root>
      )}
    </Field>
  )
}
