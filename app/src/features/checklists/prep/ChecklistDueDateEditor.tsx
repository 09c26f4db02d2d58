/*
 * Shows a task's due day as a button that opens the day picker, with a second button that clears
 * the day once one is set. It holds no state: the day comes in with the item, every change goes
 * out through setDueDate, and the text follows whatever item the parent passes next.
 */
import { dayNumber } from '@common/wallTime'
import { CalendarDays, TriangleAlert, X } from 'lucide-react'
import type { ChecklistItem } from '@/data/records/project-sections/checklists'
import { type Translate, useTranslation } from '@/i18n'
import { IconButton } from '@/shared/components'
import { DayButton } from '@/shared/components/DayField'
import { classNames } from '@/shared/utils/classNames'
import { formatDate, toIsoDay } from '@/shared/utils/dates'
import './ChecklistDueDateEditor.css'

/**
 * Words a day by its distance from today: -1, 0 and 1 get a word of their own, while 2 or -2 falls
 * through to formatDate. The default for today is worked out at each call, not once when the
 * module loads.
 */
function dueText(t: Translate, day: string, today = toIsoDay()): string {
  const distance = dayNumber(day) - dayNumber(today)
  if (distance === 0) return t('checklists.today', 'Today')
  if (distance === -1) return t('checklists.yesterday', 'Yesterday')
  return distance === 1 ? t('checklists.tomorrow', 'Tomorrow') : formatDate(day)
}

interface ChecklistDueDateEditorProps {
  item: ChecklistItem
  /**
   * Undefined takes the day away. An empty string from the picker is turned into undefined first,
   * so a task without a day has one form only.
   */
  setDueDate: (id: string, day: string | undefined) => void
  /**
   * Decided by the caller, which also looks at whether the task is ticked off; here it only adds
   * the class and the warning icon.
   */
  itemOverdue: boolean
}

/** The day of a task; a press opens the calendar. */
export function ChecklistDueDateEditor({ item, setDueDate, itemOverdue }: ChecklistDueDateEditorProps) {
  const { t } = useTranslation()
  const { id, dueDate } = item
  const title = dueDate
    ? t('checklists.dueDate.edit', 'Edit due date')
    : t('checklists.dueDate.set', 'Set due date')
  return (
    <span className={classNames('due', itemOverdue && 'is-late')}>
      <DayButton
        title={title}
        label={dueDate && `${title}: ${dueText(t, dueDate)}`}
        value={dueDate ?? ''}
        onChange={(day) => setDueDate(id, day || undefined)}
      >
        {itemOverdue && <TriangleAlert />}
        {dueDate ? dueText(t, dueDate) : <CalendarDays />}
      </DayButton>
      {dueDate && (
        <IconButton
          data-edits
          icon={X}
          size="sm"
          className="clear"
          label={t('checklists.dueDate.clear', 'Clear due date')}
          onClick={() => setDueDate(id, undefined)}
        />
      )}
    </span>
  )
}
