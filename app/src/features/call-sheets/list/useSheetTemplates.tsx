import { LayoutTemplate, Save, Trash2 } from 'lucide-react'
import { useState } from 'react'
import { useSingle } from '@/core/records'
import { setPreferences } from '@/core/state'
import { templateOf } from '@/data/call-sheets'
import type { CallSheetTemplate } from '@/data/records/preference-sections/callSheetTemplates'
import { preferences } from '@/data/records/preferences'
import type { CallSheet } from '@/data/records/project-sections/callSheets'
import { useTranslation } from '@/i18n'
import { type MenuItem, PromptModal } from '@/shared/components'
import { useDeletion } from '@/shared/hooks/forms/useDeletion'
import { showToast } from '@/shared/services/showToast'

/** Layouts of call sheets that somebody keeps for all their projects: the entries of the menus, and their dialog. */
export function useSheetTemplates(add: (template: CallSheetTemplate) => void) {
  const { t } = useTranslation()
  const remove = useDeletion()
  const [kept, setKept] = useState<CallSheet | null>(null)
  const { callSheetTemplates: templates = [] } = useSingle(preferences)
  const change = (edit: (templates: readonly CallSheetTemplate[]) => CallSheetTemplate[]) =>
    setPreferences((current) => ({ ...current, callSheetTemplates: edit(current.callSheetTemplates ?? []) }))
  const entries: MenuItem[] = templates.length
    ? [
        {
          label: t('callSheet.templates.use', 'New from template'),
          icon: LayoutTemplate,
          edits: true,
          items: templates.map((template) => ({ label: template.name, onSelect: () => add(template) })),
        },
        {
          label: t('billing.templates.delete', 'Delete template'),
          icon: Trash2,
          items: templates.map(({ id, name }) => ({
            label: name,
            danger: true,
            asksFirst: true,
            onSelect: () => remove(name, () => change((all) => all.filter((template) => template.id !== id))),
          })),
        },
      ]
    : []
  return {
    entries,
    entryOf: (sheet: CallSheet): MenuItem => ({
      label: t('callSheet.templates.keep', 'Save as template'),
      icon: Save,
      onSelect: () => setKept(sheet),
    }),
    dialog: (
      <PromptModal
        isOpen={kept !== null}
        title={t('callSheet.templates.keep', 'Save as template')}
        message={t(
          'callSheet.templates.text',
          'Keeps the printed blocks, the departments and the language for all your projects, and no people, times or places.',
        )}
        label={t('dashboard.form.name', 'Name')}
        initialValue=""
        onCancel={() => setKept(null)}
        onConfirm={(name) => {
          if (kept) change((all) => [...all, templateOf(kept, name)])
          setKept(null)
          showToast({ type: 'success', message: t('billing.templates.saved', '{name} saved', { name }) })
        }}
      />
    ),
  }
}
