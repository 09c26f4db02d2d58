import { useMemo } from 'react'
import { updateSingle, useSingle } from '@/core/records'
import { builtInTemplates } from '@/data/checklists'
import {
  type ChecklistTemplate,
  type ChecklistTemplateLine,
  checklistTemplates,
} from '@/data/records/checklistTemplates'
import { useTranslation } from '@/i18n'
import { generateId } from '@/shared/utils/generateId'

type NewTemplate = Omit<ChecklistTemplate, 'id'>

const change = (update: (templates: ChecklistTemplate[]) => ChecklistTemplate[]) =>
  updateSingle(checklistTemplates, (library) => ({ ...library, templates: update(library.templates ?? []) }))

function create(fields: NewTemplate): ChecklistTemplate {
  const template = { ...fields, id: generateId() }
  change((templates) => [...templates, template])
  return template
}

const withNewIds = (items: readonly Omit<ChecklistTemplateLine, 'id'>[]): ChecklistTemplateLine[] =>
  items.map((item) => ({ ...item, id: generateId() }))

/** The user's checklist templates, and those that come with the application. */
export function useChecklistTemplates() {
  const { t } = useTranslation()
  const { templates: own } = useSingle(checklistTemplates)
  return useMemo(() => {
    const templates = [...builtInTemplates(t), ...(own ?? [])]
    const find = (id: string) => templates.find((template) => template.id === id)
    const fitting = (type: 'prep' | 'return') =>
      templates.filter((template) => template.type === type || template.type === 'general')
    return {
      templates,
      prepTemplates: fitting('prep'),
      returnTemplates: fitting('return'),
      create,
      /** Answers nothing for a template that is gone. */
      duplicate(id: string, overrides: Partial<NewTemplate> = {}) {
        const source = find(id)
        return source && create({ ...source, ...overrides, items: withNewIds(source.items) })
      },
      update: (id: string, patch: Partial<NewTemplate>) =>
        change((list) => list.map((template) => (template.id === id ? { ...template, ...patch } : template))),
      remove: (id: string) => change((list) => list.filter((template) => template.id !== id)),
      saveFromItems: (
        name: string,
        type: ChecklistTemplate['type'],
        items: readonly Omit<ChecklistTemplateLine, 'id'>[],
      ) =>
        create({
          name,
          type,
          items: withNewIds(items.map(({ label, notes, category }) => ({ label, notes, category }))),
        }),
      getTemplateItems: (id: string) =>
        find(id)?.items.map(({ label, notes, category, defaultCondition = 'ok' }, order) => ({
          label,
          notes,
          category,
          defaultCondition,
          order,
        })),
    }
  }, [own, t])
}
