import { Search, X } from 'lucide-react'
import {
  type ComponentProps,
  type KeyboardEvent,
  type ReactNode,
  type Ref,
  useContext,
  useImperativeHandle,
  useRef,
} from 'react'
import { useTranslation } from '@/i18n'
import { InDraft } from '@/shared/contexts/inDraft'
import { ReadOnly } from '@/shared/contexts/readOnly'
import { SavesAtOnce } from '@/shared/contexts/savesAtOnce'
import { useGrowingText } from '@/shared/hooks/ui/useGrowingText'
import { classNames } from '@/shared/utils/classNames'
import { initialsOf } from '@/shared/utils/initialsOf'
import { isComposing } from '@/shared/utils/isComposing'
import type { IconComponent } from './Button'
import { Field, type FieldProps } from './Field'
import './TextField.css'

type Own<Element extends 'input' | 'textarea'> = Omit<
  ComponentProps<Element>,
  'value' | 'defaultValue' | 'onChange' | 'className' | 'prefix' | 'ref'
>

interface TextFieldProps extends FieldProps, Own<'input'> {
  /** Text of the field; null and undefined are an empty one. */
  value: string | null | undefined
  onChange: (value: string) => void
  icon?: IconComponent
  /** Stands in the field before the text. */
  prefix?: ReactNode
  /** Stands in the field behind the text, such as a unit or a small button. */
  suffix?: ReactNode
  /** Name of the person who edits this value now; the field is locked meanwhile. */
  lockedBy?: string
  ref?: Ref<HTMLInputElement>
}

/** Escape brings back the text that stood there when the field got focus, or when Enter saved it. */
function useRestore(value: string, onChange: (value: string) => void) {
  const before = useRef<string | null>(value)
  const isInDraft = useContext(InDraft)
  const savesAtOnce = useContext(SavesAtOnce)
  return {
    remember: () => {
      before.current = value
    },
    /** What is saved may be written in another way, such as "06:45" for "645". */
    noteSaved: () => {
      before.current = null
    },
    type: (text: string) => {
      before.current ??= value
      onChange(text)
    },
    restore: (event: KeyboardEvent) => {
      const { current } = before
      if (isInDraft || savesAtOnce || event.key !== 'Escape' || isComposing(event)) return
      if (current === null || current === value) return
      event.preventDefault()
      event.stopPropagation()
      onChange(current)
    },
  }
}

/** A text in one line. Escape brings back what stood there, unless a form does that. */
export function TextField({
  label,
  labelEnd,
  hint,
  error,
  className,
  'aria-label': name,
  value,
  onChange,
  icon: Icon,
  prefix,
  suffix,
  lockedBy,
  disabled,
  onFocus,
  onKeyDown,
  ref,
  ...rest
}: TextFieldProps) {
  const { t } = useTranslation()
  const { remember, noteSaved, type, restore } = useRestore(value ?? '', onChange)
  const isReadOnly = useContext(ReadOnly)
  const locked = lockedBy ? t('ui.field.lockedBy', '{name} is editing this', { name: lockedBy }) : undefined
  return (
    <Field {...{ label, labelEnd, error, className }} hint={locked ?? hint} aria-label={name}>
      {(control) => (
        <span
          className={classNames(
            'ui-field',
            error && 'is-invalid',
            (disabled || locked) && 'is-disabled',
            locked && 'is-locked',
            isReadOnly && 'is-static',
          )}
        >
          {Icon && <Icon />}
          {prefix && <span className="muted">{prefix}</span>}
          <input
            type="text"
            {...rest}
            {...control}
            ref={ref}
            value={value ?? ''}
            disabled={disabled}
            readOnly={rest.readOnly || isReadOnly || Boolean(locked)}
            onChange={(event) => type(event.target.value)}
            onFocus={(event) => {
              remember()
              onFocus?.(event)
            }}
            onKeyDown={(event) => {
              onKeyDown?.(event)
              if (event.key === 'Enter' && !isComposing(event)) noteSaved()
              if (!event.defaultPrevented) restore(event)
            }}
          />
          {suffix && <span className="muted">{suffix}</span>}
          {lockedBy && (
            <span className="ui-avatar" aria-hidden="true">
              {initialsOf(lockedBy)}
            </span>
          )}
        </span>
      )}
    </Field>
  )
}

interface TextAreaProps extends FieldProps, Own<'textarea'> {
  value: string | null | undefined
  onChange: (value: string) => void
  /** The area keeps the height that its styles give it. */
  isFixed?: boolean
  ref?: Ref<HTMLTextAreaElement>
}

/** A field for long texts, which grows with them unless `isFixed`. */
export function TextArea({
  label,
  labelEnd,
  hint,
  error,
  className,
  'aria-label': name,
  value,
  onChange,
  onFocus,
  onKeyDown,
  isFixed = false,
  ref,
  ...rest
}: TextAreaProps) {
  const isReadOnly = useContext(ReadOnly)
  const { remember, restore } = useRestore(value ?? '', onChange)
  const field = useRef<HTMLTextAreaElement>(null)
  useImperativeHandle(ref, () => field.current as HTMLTextAreaElement)
  useGrowingText(field, value ?? '', isFixed)
  return (
    <Field {...{ label, labelEnd, hint, error, className }} aria-label={name}>
      {(control) => (
        <textarea
          rows={3}
          {...rest}
          {...control}
          ref={field}
          className={classNames(
            'ui-field ui-textarea',
            isFixed && 'is-fixed',
            error && 'is-invalid',
            rest.disabled && 'is-disabled',
            isReadOnly && 'is-static',
          )}
          readOnly={rest.readOnly || isReadOnly}
          value={value ?? ''}
          onChange={(event) => onChange(event.target.value)}
          onFocus={(event) => {
            remember()
            onFocus?.(event)
          }}
          onKeyDown={(event) => {
            onKeyDown?.(event)
            if (!event.defaultPrevented) restore(event)
          }}
        />
      )}
    </Field>
  )
}

interface SearchFieldProps extends Omit<Own<'input'>, 'type'> {
  value: string
  onChange: (value: string) => void
  /** What is searched; the accessible name and, without a placeholder, the placeholder too. */
  label: string
  /** Shown at the end while the field is empty, such as "⌘/". */
  shortcut?: string
  className?: string
  ref?: Ref<HTMLInputElement>
}

/** A field to search with. Escape empties it. */
export function SearchField({
  value,
  onChange,
  label,
  shortcut,
  className,
  onKeyDown,
  ...rest
}: SearchFieldProps) {
  const { t } = useTranslation()
  return (
    <label className={classNames('ui-field search', className)} data-tour="search">
      <Search />
      <input
        placeholder={label}
        enterKeyHint="search"
        autoComplete="off"
        {...rest}
        type="search"
        aria-label={label}
        value={value}
        onChange={(event) => onChange(event.target.value)}
        onKeyDown={(event) => {
          onKeyDown?.(event)
          if (event.key !== 'Escape' || !value || event.defaultPrevented) return
          event.preventDefault()
          event.stopPropagation()
          onChange('')
        }}
      />
      {value ? (
        <button
          type="button"
          className="ui-field-button is-clear"
          aria-label={t('ui.search.clear', 'Clear search')}
          title={t('ui.search.clear', 'Clear search')}
          onClick={(event) => {
            event.currentTarget.closest('label')?.control?.focus() // The pressed button is about to go.
            onChange('')
          }}
        >
          <X />
        </button>
      ) : (
        shortcut && <kbd className="desk">{shortcut}</kbd>
      )}
    </label>
  )
}
