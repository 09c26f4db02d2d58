import type { BudgetTemplate } from '@/data/records/preference-sections/budgetTemplates'
import type { Preferences } from '@/data/records/preferences'
import type { ProjectBudget } from '@/data/records/project-sections/budget'
import { generateId } from '@/shared/utils/generateId'
import { nowIso } from '@/shared/utils/plain'

interface TemplateStore {
  preferences: Preferences
  setPreferences?: (edit: (current: Preferences) => Preferences) => void
}

const makeTemplate = (name: string, budget: ProjectBudget): BudgetTemplate => ({
  id: generateId(),
  name,
  budget,
  createdAt: nowIso(),
})

/** Budgets that somebody keeps to begin others with. */
export function useBudgetTemplates({ preferences, setPreferences }: TemplateStore) {
  const change = (edit: (templates: BudgetTemplate[]) => BudgetTemplate[]) =>
    setPreferences?.((current) => ({ ...current, budgetTemplates: edit(current.budgetTemplates ?? []) }))
  return {
    templates: preferences.budgetTemplates ?? [],
    saveTemplate: (name: string, budget: ProjectBudget): BudgetTemplate | undefined => {
      if (!setPreferences) return undefined
      const template = makeTemplate(name, budget)
      change((templates) => [...templates, template])
      return template
    },
    deleteTemplate: (id: string) => {
      change((templates) => templates.filter((template) => template.id !== id))
    },
  }
}
