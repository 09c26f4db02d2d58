/*
 * Shows how much of a checklist is done, with a bar and separate lines for what is overdue and
 * what is due today. All figures are worked out from the items at each render.
 */
import { TriangleAlert } from 'lucide-react'
import type { ChecklistItem } from '@/data/records/project-sections/checklists'
import { useTranslation } from '@/i18n'
import { ProgressBar } from '@/shared/components'

export function PrepProgress({ items, today }: { items: readonly ChecklistItem[]; today: string }) {
  const { t, tPlural } = useTranslation()
  const done = items.filter(({ checked }) => checked).length
  const open = items.filter(({ checked }) => !checked)
  // Days are compared as text, which follows the calendar because year, month and day stand in
  // that order with leading zeros. Ticked tasks and tasks without a day are left out. The
  // comparison is strict, so a task due today counts below and not here.
  const late = open.filter(({ dueDate }) => dueDate && dueDate < today).length
  const due = open.filter(({ dueDate }) => dueDate === today).length
  const ready = t('checklists.ready', 'Ready')
  // For an empty list the bar gets 0, as 0 / 0 would be NaN. With 3 of 4 done it gets 0.75.
  return (
    <div className="ui-card">
      <span className="caps">{ready}</span>
      <div className="huge">
        {done}
        <small> {t('checklists.of', 'of {total}', { total: items.length })}</small>
      </div>
      <ProgressBar value={items.length ? done / items.length : 0} label={ready} />
      {late > 0 && (
        <p className="line text-warning">
          <TriangleAlert aria-hidden="true" />
          {tPlural('checklists.late', late, {
            one: '{count} task is overdue',
            other: '{count} tasks are overdue',
          })}
        </p>
      )}
      {due > 0 && (
        <p>
          {tPlural('checklists.due', due, {
            one: '{count} task is due today',
            other: '{count} tasks are due today',
          })}
        </p>
      )}
    </div>
  )
}
