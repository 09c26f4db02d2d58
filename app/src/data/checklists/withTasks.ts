import type { ChecklistItem } from '@/data/records/project-sections/checklists'
import { sharedId } from '@/shared/utils/stableId'
import type { ProposedLine } from './aiChecklist'

export type NewTask = Partial<ProposedLine> & Pick<ChecklistItem, 'source'>

/**
 * Adds tasks to a list. Two people who begin it apart from each other, with the same template or suggestions, have each task
 * once.
 */
export function withTasks(
  items: readonly ChecklistItem[],
  lines: readonly NewTask[],
  listName: string,
): ChecklistItem[] {
  const all = [...items]
  for (const { label = '', notes, category, dueDate, source } of lines) {
    all.push({
      id: sharedId(`${listName} ${label.trim().toLowerCase()}`, all),
      label,
      ...(notes && { notes }),
      ...(category && { category }),
      ...(dueDate && { dueDate }),
      ...(source && { source }),
    })
  }
  return all
}
