/*
 * Shows a list of options as checkboxes and reports the complete new selection after each tick.
 * Options are joined with selected values that are no longer offered, so nothing stored is hidden.
 * The parent owns the selection.
 */
import { Check } from 'lucide-react'
import { use } from 'react'
import { choiceText } from '@/data/projects'
import { useTranslation } from '@/i18n'
import { ReadOnly } from '@/shared/contexts/readOnly'
import { classNames } from '@/shared/utils/classNames'
import './ChoiceGroup.css'

/**
 * A plain string is both stored value and source of the translated label; the object form brings
 * its own finished label.
 */
export type Choice = string | { value: string; label: string }

interface ChoiceGroupProps {
  label: string
  /** Where the section's title says it already. */
  hideLabel?: boolean
  options: readonly Choice[]
  value: readonly string[] | undefined
  onChange: (value: string[]) => void
  className?: string
}

/** Several choices from a list, all in sight. */
export function ChoiceGroup({
  label,
  hideLabel,
  options,
  value = [],
  onChange,
  className,
}: ChoiceGroupProps) {
  const { t } = useTranslation()
  const offered = options.map((option) =>
    typeof option === 'string' ? { value: option, label: choiceText(t, option) } : option,
  )
  // What an older version offered can still be taken back.
  const others = value.filter((chosen) => !offered.some((option) => option.value === chosen))
  // New choices go to the end: ticking 'C' on `['A', 'B']` gives `['A', 'B', 'C']`. Unticking
  // removes every copy of the value. A value that is no longer offered disappears from the list
  // once it is unticked.
  const toggle = (option: string, isChosen: boolean) =>
    onChange(isChosen ? [...value, option] : value.filter((chosen) => chosen !== option))
  // Values that are not offered appear as their raw text. The `Set` keeps a repeated one from
  // producing two rows with the same key.
  return (
    <fieldset className={classNames('req-choices', className)} disabled={use(ReadOnly)}>
      <legend className={hideLabel ? 'sr-only' : 'cap'}>{label}</legend>
      <div className="options">
        {[...offered, ...new Set(others)].map((option) => {
          const choice = typeof option === 'string' ? { value: option, label: option } : option
          const isChosen = value.includes(choice.value)
          return (
            <label key={choice.value} className="req-choice">
              <input
                type="checkbox"
                checked={isChosen}
                onChange={(event) => toggle(choice.value, event.target.checked)}
              />
              {isChosen && <Check />}
              {choice.label}
            </label>
          )
        })}
      </div>
      <p className="count" aria-live="polite">
        {value.length > 0 && t('project.requirements.selected', '{count} selected', { count: value.length })}
      </p>
    </fieldset>
  )
}
