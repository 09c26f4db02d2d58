import { Minus, Plus } from 'lucide-react'
import { type KeyboardEvent, use, useState } from 'react'
import { useTranslation } from '@/i18n'
import { ReadOnly } from '@/shared/contexts/readOnly'
import { SavesAtOnce } from '@/shared/contexts/savesAtOnce'
import { classNames } from '@/shared/utils/classNames'
import { formatQuantity, readQuantity } from '@/shared/utils/quantity'
import { Field, type FieldProps } from './Field'
import './Stepper.css'

interface StepperProps extends FieldProps {
  /** Undefined where several things that are edited together differ: the field is empty until somebody fills it. */
  value: number | undefined
  onChange: (value: number) => void
  min?: number
  max?: number
  /** Told of a typed number above `max`, such as a scanned bar code: the value stays then, in place of becoming `max`. */
  onTooMuch?: () => void
  step?: number
  disabled?: boolean
  /** Whether "1.5" is a value too. */
  allowsFractions?: boolean
}

/** A number with − and +; the arrow keys count too. */
export function Stepper({
  value,
  onChange,
  min = 1,
  max = Number.MAX_SAFE_INTEGER,
  onTooMuch,
  step = 1,
  disabled = false,
  allowsFractions = false,
  ...field
}: StepperProps) {
  const { t } = useTranslation()
  const savesAtOnce = use(SavesAtOnce)
  const isReadOnly = use(ReadOnly)
  // While somebody types, the field may hold "" or a number out of range.
  const [draft, setDraft] = useState<string | null>(null)
  const set = (next: number) => {
    const allowed = Math.min(max, Math.max(min, next))
    if (allowed !== value) onChange(allowed)
    setDraft(null)
  }
  // The first step from an empty field leads to the least value.
  const from = value ?? min - step
  const read = (text: string) => (allowsFractions ? readQuantity(text) : Number.parseInt(text, 10))
  const commit = () => {
    const typed = draft !== null && /\d/.test(draft) ? read(draft) : undefined
    if (typed !== undefined && typed > max && onTooMuch) onTooMuch()
    else if (typed !== undefined) set(typed)
    setDraft(null)
  }
  const shown = draft ?? (value === undefined ? '' : formatQuantity(value))
  const handleKey = (event: KeyboardEvent) => {
    if (isReadOnly) return
    const steps: Record<string, number> = { ArrowUp: step, ArrowDown: -step }
    const change = steps[event.key]
    if (change) {
      event.preventDefault()
      set(((draft && read(draft)) || from) + change)
    } else if (event.key === 'Enter') commit()
    else if (event.key === 'Escape' && draft !== null && !savesAtOnce) {
      event.preventDefault()
      event.stopPropagation()
      setDraft(null)
    }
  }
  return (
    <Field {...field}>
      {(control) => (
        <span
          className={classNames('ui-field ui-stepper', disabled && 'is-disabled', isReadOnly && 'is-static')}
        >
          <button
            type="button"
            data-edits
            tabIndex={-1}
            aria-label={t('ui.stepper.less', 'One less')}
            disabled={disabled || from <= min}
            onClick={() => set(from - step)}
          >
            <Minus />
          </button>
          <input
            {...control}
            type="text"
            inputMode={allowsFractions ? 'decimal' : 'numeric'}
            role="spinbutton"
            aria-valuenow={value}
            aria-valuemin={min}
            aria-valuemax={max === Number.MAX_SAFE_INTEGER ? undefined : max}
            disabled={disabled}
            readOnly={isReadOnly}
            value={shown}
            size={Math.max(2, shown.length)}
            onFocus={(event) => event.target.select()}
            onChange={(event) =>
              setDraft(event.target.value.replace(allowsFractions ? /[^\d.,-]/g : /[^\d-]/g, ''))
            }
            onBlur={commit}
            onKeyDown={handleKey}
          />
          <button
            type="button"
            data-edits
            tabIndex={-1}
            aria-label={t('ui.stepper.more', 'One more')}
            disabled={disabled || from >= max}
            onClick={() => set(from + step)}
          >
            <Plus />
          </button>
        </span>
      )}
    </Field>
  )
}
