import { type ReturnCondition, returnConditions } from '@/data/records/checklistTemplates'
import { type Translate, useTranslation } from '@/i18n'
import './ConditionChoice.css'

export const conditionName = (t: Translate, condition: ReturnCondition): string =>
  ({
    ok: t('checklists.return.ok', 'OK'),
    damaged: t('checklists.return.damaged', 'Damaged'),
    missing: t('checklists.return.missing', 'Missing'),
  })[condition]

interface ConditionChoiceProps {
  /** Name of what came back, for screen readers. */
  label: string
  condition: ReturnCondition | undefined
  isLocked: boolean
  onChange: (condition: ReturnCondition | undefined) => void
}

/** Asks in which state a thing came back. */
export const ConditionChoice = ({ label, condition, isLocked, onChange }: ConditionChoiceProps) => {
  const { t } = useTranslation()
  return (
    <fieldset className="ui-conditions" disabled={isLocked} data-condition={condition}>
      <legend className="sr-only">{label}</legend>
      {returnConditions.map((option) => (
        <button
          key={option}
          type="button"
          aria-pressed={condition === option}
          // A second press takes back a slip of the finger.
          onClick={() => onChange(condition === option ? undefined : option)}
        >
          {conditionName(t, option)}
        </button>
      ))}
    </fieldset>
  )
}
