import { groupBy } from '@common/groupBy'
import { dayNumber } from '@common/wallTime'
import type { ChecklistItem } from '@/data/records/project-sections/checklists'

/** Tasks by the number of the day on which they are due, the next day first; those without one follow, as day 0. */
export function groupTasksByDay<Item extends Pick<ChecklistItem, 'dueDate'>>(
  items: readonly Item[],
): { day: number; items: Item[] }[] {
  const groups = groupBy(items, ({ dueDate }) => dayNumber(dueDate) || 0)
  return [...groups]
    .map(([day, ofDay]) => ({ day, items: ofDay }))
    .sort((a, b) => (a.day || Number.POSITIVE_INFINITY) - (b.day || Number.POSITIVE_INFINITY))
}
