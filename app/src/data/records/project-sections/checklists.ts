import { isRecord } from '@/shared/utils/plain'
import { mapRecords, rowsOf, withFields, withShapes } from '@/shared/utils/shape'
import { projectSection } from '../../recordSection'

export interface ChecklistItem {
  id: string
  label: string
  notes?: string
  /** "YYYY-MM-DD" */
  dueDate?: string
  /** Key of one of the `checklistCategories`; missing means "gear". */
  category?: string
  checked?: boolean
  checkedAt?: string
  checkedBy?: string
  /** Missing once somebody has put the task into their own words. */
  source?: 'auto'
}

interface TaskList {
  templateId?: string | null
  items: ChecklistItem[]
}

/** What has to be done before the shoot, and before the gear goes back. */
export interface ProjectChecklists {
  prep?: TaskList
  return?: TaskList
}

declare module '@/types/project' {
  interface ProjectSections {
    checklists?: ProjectChecklists
  }
}

const fields = { label: 'text', notes: 'text', dueDate: 'text', category: 'text' } as const

const readList = (list: TaskList): TaskList =>
  withFields(list, {
    items: mapRecords<ChecklistItem>(rowsOf(list.items), (item) => withShapes(item, fields)),
  })

function readChecklists(stored: unknown): ProjectChecklists {
  const block = (isRecord(stored) ? stored : {}) as ProjectChecklists
  return withFields(block, {
    ...(isRecord(block.prep) && { prep: readList(block.prep) }),
    ...(isRecord(block.return) && { return: readList(block.return) }),
  })
}

export const checklists = projectSection('checklists', {
  read: readChecklists,
  inTemplates: 'checklists',
  refersTo: { templateId: null },
})
