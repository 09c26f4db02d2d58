import { Minus, Plus } from 'lucide-react'
import { type KeyboardEvent, useState } from 'react'
import { useTranslation } from '@/i18n'
import { classNames } from '@/shared/utils/classNames'
import { Field, type FieldProps } from './Field'

interface StepperProps extends FieldProps {
  value: number
  onChange: (value: number) => void
  min?: number
  max?: number
  step?: number
  disabled?: boolean
}

/** A whole number with − and +; the arrow keys count too. */
export function Stepper({
  value,
  onChange,
  min = 1,
  max = Number.MAX_SAFE_INTEGER,
  step = 1,
  disabled = false,
  ...field
}: StepperProps) {
  const { t } = useTranslation()
  // While somebody types, the field may hold "" or a number out of range.
  const [draft, setDraft] = useState<string | null>(null)
  const set = (next: number) => {
    const allowed = Math.min(max, Math.max(min, next))
    if (allowed !== value) onChange(allowed)
    setDraft(null)
  }
  const commit = () => {
    if (draft !== null && /\d/.test(draft)) set(Number.parseInt(draft, 10))
    setDraft(null)
  }
  const handleKey = (event: KeyboardEvent) => {
    const steps: Record<string, number> = { ArrowUp: step, ArrowDown: -step }
    const change = steps[event.key]
    if (change) {
      event.preventDefault()
      set((draft ? Number.parseInt(draft, 10) || value : value) + change)
    } else if (event.key === 'Enter') commit()
    else if (event.key === 'Escape' && draft !== null) {
      event.preventDefault()
      event.stopPropagation()
      setDraft(null)
    }
  }
  return (
    <Field {...field}>
      {(control) => (
        <span className={classNames('ui-field ui-stepper', disabled && 'is-disabled')}>
          <button
            type="button"
            tabIndex={-1}
            aria-label={t('ui.stepper.less', 'One less')}
            disabled={disabled || value <= min}
            onClick={() => set(value - step)}
          >
            <Minus />
          </button>
          <input
            {...control}
            type="text"
            inputMode="numeric"
            role="spinbutton"
            aria-valuenow={value}
            aria-valuemin={min}
            aria-valuemax={max === Number.MAX_SAFE_INTEGER ? undefined : max}
            disabled={disabled}
            value={draft ?? value}
            size={Math.max(2, String(draft ?? value).length)}
            onFocus={(event) => event.target.select()}
            onChange={(event) => setDraft(event.target.value.replace(/[^\d-]/g, ''))}
            onBlur={commit}
            onKeyDown={handleKey}
          />
          <button
            type="button"
            tabIndex={-1}
            aria-label={t('ui.stepper.more', 'One more')}
            disabled={disabled || value >= max}
            onClick={() => set(value + step)}
          >
            <Plus />
          </button>
        </span>
      )}
    </Field>
  )
}
