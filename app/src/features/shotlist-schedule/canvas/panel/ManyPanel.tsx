/*
 * Shows how many things are chosen on the plan, with buttons to duplicate or delete them together.
 */
import { Copy, Trash2 } from 'lucide-react'
import { useTranslation } from '@/i18n'
import { IconButton } from '@/shared/components'
import type { PlanEditorState } from '../usePlanEditor'
import './NodePanel.css'

/** Several things are chosen: what can be done with all of them. */
export function ManyPanel({ editor }: { editor: PlanEditorState }) {
  const { t, tPlural } = useTranslation()
  // `duplicate` is handed the chosen things, while `remove` is given no list and leaves it to the
  // editor what goes. Without `canEdit` the whole section is inert, so neither button responds.
  const { chosen, placing, remove, canEdit } = editor
  const label = tPlural('plan.chosen', chosen.length, { one: '{count} thing', other: '{count} things' })
  return (
    <section className="plan-panel" aria-label={label} inert={!canEdit}>
      <header>
        <h2>{label}</h2>
        <IconButton
          icon={Copy}
          label={t('plan.duplicateThing', 'Duplicate')}
          onClick={() => placing.duplicate(chosen)}
        />
        <IconButton icon={Trash2} label={t('plan.delete', 'Delete')} onClick={remove} />
      </header>
    </section>
  )
}
