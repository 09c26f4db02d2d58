/*
 * Shows one task as a sortable row with a checkbox, its due day and a button for its menu. The row
 * keeps no state: it reports its id with the new value to the parent's callbacks, and a changed
 * item comes back as a prop.
 */
import { Ellipsis } from 'lucide-react'
import { memo } from 'react'
import type { ChecklistItem } from '@/data/records/project-sections/checklists'
import { useTranslation } from '@/i18n'
import { Checkbox, IconButton } from '@/shared/components'
import { classNames } from '@/shared/utils/classNames'
import { ChecklistDueDateEditor } from './ChecklistDueDateEditor'
import { SortableChecklistItem } from './SortableChecklistItem'

interface PrepRowProps {
  item: ChecklistItem
  /**
   * When the day changes, so does this prop, and the row renders again in spite of memo. That
   * keeps the overdue mark up to date.
   */
  today: string
  /**
   * The callbacks take the id, so the same function can serve all rows. One made for each row
   * would be a new prop at every render of the list, and memo would no longer help.
   */
  onToggle: (id: string, checked: boolean) => void
  setDueDate: (id: string, day: string | undefined) => void
  onMenu: (id: string, button: Element) => void
}

/** One task. Renders again only when it changes itself: a tick has to show at once in a long list. */
export const PrepRow = memo(function PrepRow({ item, today, onToggle, setDueDate, onMenu }: PrepRowProps) {
  const { t } = useTranslation()
  // A task may come without a checked value and then counts as open.
  const { id, label, notes, checked = false, dueDate, source } = item
  // Overdue means open, with a day, and that day before today; a task due today is not late yet,
  // and ticking a late one removes the mark. The Boolean turns a missing day into false.
  return (
    <SortableChecklistItem id={id}>
      <Checkbox
        className={classNames('task', checked && 'is-done')}
        checked={checked}
        onChange={(next) => onToggle(id, next)}
      >
        <span className="words">
          <b>{label}</b>
          {source === 'auto' && (
            <small className="muted" title={t('checklists.autoText', 'From the suggestions')}>
              {t('checklists.auto', 'Auto')}
            </small>
          )}
          {notes && <small className="muted">{notes}</small>}
        </span>
      </Checkbox>
      <ChecklistDueDateEditor
        item={item}
        setDueDate={setDueDate}
        itemOverdue={!checked && Boolean(dueDate && dueDate < today)}
      />
      <IconButton
        data-edits
        icon={Ellipsis}
        size="sm"
        label={t('checklists.actions', 'Actions for {name}', { name: label })}
        onClick={({ currentTarget }) => onMenu(id, currentTarget)}
      />
    </SortableChecklistItem>
  )
})
