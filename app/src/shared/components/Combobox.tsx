import { Combobox as Base } from '@base-ui/react/combobox'
import { Check, ChevronDown, X } from 'lucide-react'
import { type ReactNode, use, useMemo, useRef, useState } from 'react'
import { useTranslation } from '@/i18n'
import { ReadOnly } from '@/shared/contexts/readOnly'
import { classNames } from '@/shared/utils/classNames'
import { rankMatches } from '@/shared/utils/searchUtils'
import { Field, type FieldProps } from './Field'
import type { Option } from './Select'
import './Menu.css'
import './Combobox.css'

interface ComboboxProps<Value extends string | number> extends FieldProps {
  value: Value | null
  /** Called with the choice, or with null when the person empties the field; never with `required`. */
  onChange: (value: Value | null) => void
  options: readonly Option<Value>[]
  placeholder?: string
  disabled?: boolean
  required?: boolean
  /** False where one of the options stands for "None". */
  clearable?: boolean
  /**
   * A small button before the arrow, with `tabIndex={-1}`: a stop in each field would double the way through a form.
   * The → key at the end of the text leads to it, ← back.
   */
  end?: ReactNode
  /** Shows the whole name on several lines where one is too short. */
  wraps?: boolean
  /** Shows the choices without a press, as soon as there are any. The field needs the focus for that. */
  startsOpen?: boolean
}

// More could not be read anyway; typing narrows the list.
const shownAtOnce = 100

/** One choice from a long list, found by typing. */
export function Combobox<Value extends string | number = string>({
  value,
  onChange,
  options,
  placeholder,
  disabled,
  required,
  clearable = !required,
  end,
  wraps = false,
  startsOpen = false,
  error,
  ...field
}: ComboboxProps<Value>) {
  const { t } = useTranslation()
  const isReadOnly = use(ReadOnly)
  const chosen = options.find((option) => option.value === value) ?? null
  // The list is narrowed by what somebody types, not by the name of the chosen option.
  const [query, setQuery] = useState('')
  // Options are found at once, not later: Enter has to take what fits the last letter too.
  const fitting = useMemo(
    () => rankMatches(options, query, (option) => [option.label, option.keywords]),
    [options, query],
  )
  const shown = fitting.slice(0, shownAtOnce)
  // The chosen one is always at hand, also far down a long list.
  if (chosen && !query && fitting.indexOf(chosen) >= shownAtOnce) shown.unshift(chosen)
  const hidden = fitting.length - shown.length
  // Typing replaces the chosen name, however the field got focus; a second click sets the caret.
  const wasFocused = useRef(false)
  const endRef = useRef<HTMLSpanElement>(null)
  const highlighted = useRef<Option<Value>>(undefined)
  // Only a field that started open is told when to be: all others see to that themselves.
  const [isLed] = useState(startsOpen)
  const [isOpen, setIsOpen] = useState(startsOpen)
  return (
    <Field {...field} error={error}>
      {(control) => (
        <Base.Root
          items={options}
          value={chosen}
          onValueChange={(option: Option<Value> | null) => {
            if (option || !required) onChange(option?.value ?? null)
          }}
          itemToStringLabel={(option: Option<Value>) => option.label}
          isItemEqualToValue={(a: Option<Value>, b: Option<Value>) => a.value === b.value}
          filteredItems={shown}
          onInputValueChange={(text, { reason }) => setQuery(reason === 'input-change' ? text : '')}
          autoHighlight
          onItemHighlighted={(option: Option<Value> | undefined) => {
            highlighted.current = option
          }}
          disabled={disabled}
          readOnly={isReadOnly}
          open={isLed ? isOpen && options.length > 0 : undefined}
          onOpenChange={(next, event) => {
            if (isReadOnly) event.cancel()
            else if (isLed) setIsOpen(next)
          }}
        >
          <Base.InputGroup
            className={classNames(
              'ui-field',
              error && 'is-invalid',
              disabled && 'is-disabled',
              isReadOnly && 'is-static',
            )}
          >
            {chosen?.icon}
            <span className="ui-field-text">
              {wraps && chosen && <span aria-hidden>{chosen.label}</span>}
              <Base.Input
                {...control}
                placeholder={placeholder}
                onFocus={(event) => event.currentTarget.select()}
                onClick={(event) => {
                  if (!wasFocused.current) event.currentTarget.select()
                  wasFocused.current = true
                }}
                onBlur={() => {
                  wasFocused.current = false
                  // Choices that come later would open over what somebody does by then.
                  if (isLed && !options.length) setIsOpen(false)
                }}
                onKeyDown={(event) => {
                  const { key, shiftKey, currentTarget } = event
                  const { value: text, selectionStart: caret } = currentTarget
                  // The choices may still be on their way; the text would be gone when they come.
                  if (key === 'Enter' && query && !shown.length) {
                    event.preventDefault()
                    event.preventBaseUIHandler()
                  }
                  // Escape is meant for a dialog around the field; here it would take the choice away.
                  if (key === 'Escape' && currentTarget.ariaExpanded !== 'true') event.preventBaseUIHandler()
                  // Who types and goes on to the next field means what Enter would have taken.
                  if (key === 'Tab' && query && highlighted.current) onChange(highlighted.current.value)
                  if (key === 'ArrowRight' && !shiftKey && caret === text.length)
                    endRef.current?.querySelector('button')?.focus()
                }}
              />
            </span>
            {chosen && clearable && !disabled && !isReadOnly && (
              <Base.Clear className="ui-field-button is-clear" aria-label={t('ui.combobox.clear', 'Clear')}>
                <X />
              </Base.Clear>
            )}
            {end && (
              // biome-ignore lint/a11y/noStaticElementInteractions: hears the button inside it
              <span
                ref={endRef}
                className="contents"
                onKeyDown={({ key }) => {
                  if (key === 'ArrowLeft') document.getElementById(control.id)?.focus()
                }}
              >
                {end}
              </span>
            )}
            <Base.Trigger
              className="ui-field-button"
              aria-label={t('ui.combobox.open', 'Show choices')}
              tabIndex={-1}
            >
              <ChevronDown />
            </Base.Trigger>
          </Base.InputGroup>
          <Base.Portal>
            <Base.Positioner className="ui-layer" align="start" sideOffset={4} collisionPadding={8}>
              <Base.Popup className="ui-menu ui-options">
                <Base.Empty className="ui-options-empty">{t('ui.combobox.empty', 'No matches')}</Base.Empty>
                <Base.List>
                  {(option: Option<Value>) => (
                    <Base.Item key={option.value} value={option} disabled={option.disabled} className="opt">
                      {option.icon}
                      <span className="grow">{option.label}</span>
                      {option.detail && <small className="muted">{option.detail}</small>}
                      <Base.ItemIndicator>
                        <Check />
                      </Base.ItemIndicator>
                    </Base.Item>
                  )}
                </Base.List>
                {hidden > 0 && (
                  <p className="ui-options-empty">
                    {t('ui.combobox.more', 'Type to find {count} more', { count: hidden })}
                  </p>
                )}
              </Base.Popup>
            </Base.Positioner>
          </Base.Portal>
        </Base.Root>
      )}
    </Field>
  )
}
