import { dayNumber } from '@common/wallTime'
import { CalendarDays, TriangleAlert, X } from 'lucide-react'
import { useRef } from 'react'
import type { ChecklistItem } from '@/data/records/project-sections/checklists'
import { type Translate, useTranslation } from '@/i18n'
import { IconButton, Tooltip } from '@/shared/components'
import { classNames } from '@/shared/utils/classNames'
import { formatDate, toIsoDay } from '@/shared/utils/dates'
import './ChecklistDueDateEditor.css'

function dueText(t: Translate, day: string, today = toIsoDay()): string {
  const distance = dayNumber(day) - dayNumber(today)
  if (distance === 0) return t('checklists.today', 'Today')
  if (distance === -1) return t('checklists.yesterday', 'Yesterday')
  return distance === 1 ? t('checklists.tomorrow', 'Tomorrow') : formatDate(day)
}

interface ChecklistDueDateEditorProps {
  item: ChecklistItem
  setDueDate: (id: string, day: string | undefined) => void
  itemOverdue: boolean
}

/** The day of a task; pressing it opens the device's own picker. */
export function ChecklistDueDateEditor({ item, setDueDate, itemOverdue }: ChecklistDueDateEditorProps) {
  const { t } = useTranslation()
  const field = useRef<HTMLInputElement>(null)
  const { id, dueDate } = item
  const title = dueDate
    ? t('checklists.dueDate.edit', 'Edit due date')
    : t('checklists.dueDate.set', 'Set due date')
  const open = () => {
    try {
      field.current?.showPicker()
    } catch {
      field.current?.focus() // Some browsers open it only for a person's own press.
    }
  }
  return (
    <span className={classNames('due', itemOverdue && 'is-late')}>
      <Tooltip content={title}>
        <button
          type="button"
          aria-label={dueDate ? `${title}: ${dueText(t, dueDate)}` : title}
          onClick={open}
        >
          {itemOverdue && <TriangleAlert />}
          {dueDate ? dueText(t, dueDate) : <CalendarDays />}
        </button>
      </Tooltip>
      <input
        ref={field}
        type="date"
        tabIndex={-1}
        aria-label={title}
        value={dueDate ?? ''}
        onChange={({ target }) => setDueDate(id, target.value || undefined)}
      />
      {dueDate && (
        <IconButton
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
