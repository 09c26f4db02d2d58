import { toDay } from '@common/wallTime'
import { useMemo } from 'react'
import { useProject } from '@/core/projects'
import { checklistCategories, groupChecklistItemsByCategory, groupTasksByDay } from '@/data/checklists'
import { summaryOf } from '@/data/projects'
import type { ChecklistItem } from '@/data/records/project-sections/checklists'
import { useTranslation } from '@/i18n'
import { usePersistedState } from '@/shared/hooks/storage/usePersistedState'
import { useDayFormats } from '@/shared/hooks/ui/useDayFormats'
import { categoryName } from '../categoryName'

export interface TaskGroup {
  key: string
  name: string
  items: ChecklistItem[]
  /** What a task gets that is added here. */
  fields: Pick<ChecklistItem, 'category' | 'dueDate'>
}

type TaskOrder = 'kind' | 'day'

/** The tasks as the list shows them: by kind or, once a task has a day, by these days. */
export function usePrepGroups(projectId: string, items: readonly ChecklistItem[], addingTo: string | null) {
  const { t } = useTranslation()
  const formats = useDayFormats()
  const project = useProject(projectId)
  const [order, setOrder] = usePersistedState<TaskOrder>('prepOrder', 'kind')
  const hasDays = items.some(({ dueDate }) => dueDate)
  const isByDay = hasDays && order === 'day'
  const groups = useMemo((): TaskGroup[] => {
    if (isByDay) {
      const shootingDays = project ? summaryOf(project).shootingDays : []
      const nameOf = (day: number): string => {
        if (!day) return t('checklists.noDay', 'Without a day')
        const number = shootingDays.indexOf(toDay(day)) + 1
        const next = shootingDays.indexOf(toDay(day + 1)) + 1
        const place = number
          ? t('checklists.shootDay', 'Shoot day {day}', { day: number })
          : next && t('checklists.beforeShootDay', 'Before shoot day {day}', { day: next })
        return [formats.full(day), place].filter(Boolean).join(' · ')
      }
      return groupTasksByDay(items).map(({ day, items: ofDay }) => ({
        key: String(day),
        name: nameOf(day),
        items: ofDay,
        fields: day ? { dueDate: toDay(day) } : {},
      }))
    }
    const filled = groupChecklistItemsByCategory(items)
    const empty = checklistCategories.find(({ key }) => key === addingTo)
    const isFilled = filled.some(({ key }) => key === addingTo)
    return [...filled, ...(empty && !isFilled ? [{ ...empty, items: [] }] : [])].map((group) => ({
      key: group.key,
      name: categoryName(t, group),
      items: group.items,
      fields: { category: group.key },
    }))
  }, [isByDay, items, addingTo, project, formats, t])
  return { groups, hasDays, order, setOrder }
}
