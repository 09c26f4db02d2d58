import { LayoutTemplate, Save, Trash2 } from 'lucide-react'
import { type ReactNode, useState } from 'react'
import { useSingle } from '@/core/records'
import { setPreferences } from '@/core/state'
import { preferences } from '@/data/records/preferences'
import type { ProjectBudget } from '@/data/records/project-sections/budget'
import { useTranslation } from '@/i18n'
import { type MenuItem, PromptModal } from '@/shared/components'
import { useDeletion } from '@/shared/hooks/forms/useDeletion'
import { undoLast } from '@/shared/hooks/projects/undoLast'
import { showToast } from '@/shared/services/showToast'
import type { Project } from '@/types'
import { setBudget } from './budgetEdits'
import { useBudgetTemplates } from './useBudgetTemplates'

/** Amounts for one rental house or person of this project say nothing about another. */
const ofThisProject = /^(rental|contact|crew|shared|provider)_/

const withoutProviders = (budget: ProjectBudget = {}): ProjectBudget =>
  Object.fromEntries(Object.entries(budget).filter(([key]) => !ofThisProject.test(key)))

/** Entries for the menu of the tab, and the dialog that one of them opens. */
export function useTemplateEntries(project: Project): { entries: MenuItem[]; dialog: ReactNode } {
  const { t } = useTranslation()
  const remove = useDeletion()
  const [isSaving, setIsSaving] = useState(false)
  const { templates, saveTemplate, deleteTemplate } = useBudgetTemplates({
    preferences: useSingle(preferences),
    setPreferences,
  })
  const apply = (name: string, budget: ProjectBudget) => {
    setBudget(project.id, budget)
    showToast({
      type: 'success',
      message: t('billing.templates.applied', '{name} is the plan now', { name }),
      action: undoLast(t),
    })
  }
  return {
    entries: [
      templates.length > 0 && {
        label: t('billing.templates.title', 'Templates'),
        icon: LayoutTemplate,
        edits: true,
        items: templates.map(({ name, budget }) => ({ label: name, onSelect: () => apply(name, budget) })),
      },
      {
        label: t('billing.templates.save', 'Save this budget as a template'),
        icon: Save,
        onSelect: () => setIsSaving(true),
      },
      templates.length > 0 && {
        label: t('billing.templates.delete', 'Delete template'),
        icon: Trash2,
        items: templates.map(({ id, name }) => ({
          label: name,
          danger: true,
          asksFirst: true,
          onSelect: () => remove(name, () => deleteTemplate(id)),
        })),
      },
    ],
    dialog: (
      <PromptModal
        isOpen={isSaving}
        title={t('billing.templates.save', 'Save this budget as a template')}
        message={t(
          'billing.templates.text',
          'Keeps the planned amounts for other projects, without those of single rental houses.',
        )}
        label={t('dashboard.form.name', 'Name')}
        initialValue={project.name}
        onCancel={() => setIsSaving(false)}
        onConfirm={(name) => {
          setIsSaving(false)
          saveTemplate(name, withoutProviders(project.budget))
          showToast({ type: 'success', message: t('billing.templates.saved', '{name} saved', { name }) })
        }}
      />
    ),
  }
}
