/*
 * Draws a toggle button for each optional section and reports a press through `onToggle`. It keeps
 * no state of its own: a button looks pressed only after the parent has passed the changed flag.
 */
import { Check, Plus } from 'lucide-react'
import type { Translate } from '@/i18n'
import './BudgetSectionsManager.css'

type OptionalSection = 'setDesign' | 'postProduction'

interface BudgetSectionsManagerProps {
  t: Translate
  /**
   * Left out means off, just like false.
   */
  setDesignEnabled?: boolean
  postProductionEnabled?: boolean
  onToggle: (key: OptionalSection) => void
  readOnly?: boolean
}

/** Which sections a budget has beyond the usual ones. Amounts of one that is off stay. */
export function BudgetSectionsManager({
  t,
  setDesignEnabled,
  postProductionEnabled,
  onToggle,
  readOnly = false,
}: BudgetSectionsManagerProps) {
  // Readers don't see the buttons at all, not even disabled ones.
  if (readOnly) return null
  // `as const` keeps the keys as literal types, which `onToggle` needs; as plain strings they
  // wouldn't compile.
  const sections = [
    {
      key: 'setDesign',
      label: t('billing.sections.setDesign', 'Set Design'),
      isOn: setDesignEnabled === true,
    },
    {
      key: 'postProduction',
      label: t('billing.sections.postProduction', 'Post-Production'),
      isOn: postProductionEnabled === true,
    },
  ] as const
  return (
    <div className="budget-optional">
      <span className="muted">{t('billing.sections.optional', 'Optional sections')}</span>
      {sections.map(({ key, label, isOn }) => (
        <button
          data-edits
          key={key}
          type="button"
          className="ui-button quiet"
          aria-pressed={isOn}
          onClick={() => onToggle(key)}
        >
          {isOn ? <Check /> : <Plus />}
          {label}
        </button>
      ))}
    </div>
  )
}
