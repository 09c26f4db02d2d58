import { Select as Base } from '@base-ui/react/select'
import { Check, ChevronDown } from 'lucide-react'
import { memo, type ReactNode, use, useCallback, useMemo, useRef } from 'react'
import { shallow } from 'zustand/vanilla/shallow'
import { ReadOnly } from '@/shared/contexts/readOnly'
import { classNames } from '@/shared/utils/classNames'
import { Field, type FieldControl, type FieldProps } from './Field'
import './Menu.css'
import './Select.css'

export interface Option<Value extends string | number = string> {
  value: Value
  label: string
  /** Drawn before the label: an icon, a tape, a provider's dot. */
  icon?: ReactNode
  /** Quiet text behind the label. */
  detail?: ReactNode
  /** Further words by which a `Combobox` finds the option, such as maker and other names. */
  keywords?: string
  disabled?: boolean
}

interface SelectProps<Value extends string | number> extends FieldProps {
  value: Value | null
  onChange: (value: Value) => void
  options: readonly Option<Value>[]
  placeholder?: string
  disabled?: boolean
  /** Chooses what the page shows, and changes nothing of it: whoever may only read has it too. */
  isView?: boolean
}

/** Answers the same list as long as its options say the same, however often the page writes them down anew. */
function useKept<Kept extends object>(options: readonly Kept[]): readonly Kept[] {
  const kept = useRef(options)
  const { current } = kept
  if (current.length !== options.length || options.some((option, index) => !shallow(option, current[index])))
    kept.current = options
  return kept.current
}

/** One choice from a short list; for long ones use `Combobox`. */
export function Select<Value extends string | number = string>({
  value,
  onChange,
  options,
  placeholder,
  disabled,
  isView = false,
  error,
  ...field
}: SelectProps<Value>) {
  const latest = useRef(onChange)
  latest.current = onChange
  const choose = useCallback((next: string | number) => latest.current(next as Value), [])
  const kept = useKept(options)
  const isReadOnly = use(ReadOnly) && !isView
  return (
    <Field {...field} error={error}>
      {(control) => (
        <Choice
          {...control}
          value={value}
          options={kept}
          placeholder={placeholder}
          disabled={disabled}
          isReadOnly={isReadOnly}
          onChoose={choose}
        />
      )}
    </Field>
  )
}

interface ChoiceProps extends FieldControl {
  value: string | number | null
  options: readonly Option<string | number>[]
  placeholder: string | undefined
  disabled: boolean | undefined
  isReadOnly: boolean
  onChoose: (value: string | number) => void
}

/**
 * Field and options, which cost more than all else in a form. They are drawn again only when something of them changes.
 */
const Choice = memo(function Choice({
  value,
  options,
  placeholder,
  disabled,
  isReadOnly,
  onChoose,
  ...control
}: ChoiceProps) {
  const items = useMemo(() => options.map(({ value, label }) => ({ value, label })), [options])
  const chosen = options.find((option) => option.value === value)
  return (
    <Base.Root<string | number>
      items={items}
      value={value}
      onValueChange={(next) => next !== null && onChoose(next)}
      disabled={disabled}
      readOnly={isReadOnly}
      onOpenChange={(_, event) => isReadOnly && event.cancel()}
      modal={false}
    >
      <Base.Trigger
        {...control}
        className={classNames(
          'ui-field ui-select',
          control['aria-invalid'] && 'is-invalid',
          disabled && 'is-disabled',
          isReadOnly && 'is-static',
        )}
      >
        {chosen?.icon}
        <Base.Value className="grow clip" placeholder={<span className="ph">{placeholder}</span>}>
          {/* The label is written here, since `Base.Value` by itself takes the empty text for no choice. */}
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
  )
})
