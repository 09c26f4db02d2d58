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

/** What has to be done before the shoot. Returned gear is ticked off on the device that takes it back. */
export interface ProjectChecklists {
  prep?: { templateId?: string | null; items: ChecklistItem[] }
}

declare module '@/types/project' {
  interface ProjectSections {
    checklists?: ProjectChecklists
  }
}

const fields = { label: 'text', notes: 'text', dueDate: 'text', category: 'text' } as const

function readChecklists(stored: unknown): ProjectChecklists {
  const block = (isRecord(stored) ? stored : {}) as ProjectChecklists
  if (!isRecord(block.prep)) return block
  const items = mapRecords<ChecklistItem>(rowsOf(block.prep.items), (item) => withShapes(item, fields))
  return withFields(block, { prep: withFields(block.prep, { items }) })
}

export const checklists = projectSection('checklists', {
  read: readChecklists,
  refersTo: { templateId: null },
})
