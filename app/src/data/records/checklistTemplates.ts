import { list, mapRecords, nameOf, oneOf, rowsOf, withFields, withId, withShapes } from '@/shared/utils/shape'
import { singleRecord } from '../recordKind'

export const returnConditions = ['ok', 'damaged', 'missing'] as const
export type ReturnCondition = (typeof returnConditions)[number]

export interface ChecklistTemplateLine {
  id: string
  label: string
  notes?: string
  category?: string
  /** Missing means "ok". */
  defaultCondition?: ReturnCondition
}

const templateTypes = ['prep', 'return', 'general'] as const

export interface ChecklistTemplate {
  id: string
  name: string
  /** Which checklists may use the template; a general one fits all. */
  type: (typeof templateTypes)[number]
  items: ChecklistTemplateLine[]
}

interface ChecklistLibrary {
  templates: ChecklistTemplate[]
}

declare module '@/types/appState' {
  interface AppState {
    checklistTemplates: ChecklistLibrary
  }
}

const lineFields = { label: 'text', notes: 'text', category: 'text' } as const

export const normalizeTemplates = (stored: unknown): ChecklistTemplate[] =>
  mapRecords<ChecklistTemplate>(stored, (template) =>
    withFields(withId(template), {
      name: nameOf(template.name),
      type: oneOf(template.type, templateTypes, 'general'),
      items: mapRecords<ChecklistTemplateLine>(rowsOf(template.items), (line) =>
        withShapes(line, lineFields),
      ),
    }),
  )

/** The user's own templates; those of the application are never stored. */
export const checklistTemplates = singleRecord<ChecklistLibrary>('checklistTemplates', {
  defaults: () => ({ templates: [] }),
  read: (stored) => withFields(stored, { templates: normalizeTemplates(list(stored.templates)) }),
})
