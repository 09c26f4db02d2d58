import { checklistCategories } from '@/data/checklists'
import type { ChecklistItem } from '@/data/records/project-sections/checklists'
import { useTranslation } from '@/i18n'
import { FormDialog, Select, TextArea, TextField } from '@/shared/components'
import { useDraft } from '@/shared/hooks/forms/useDraft'
import { categoryName } from '../categoryName'

interface TaskDialogProps {
  item: ChecklistItem
  onSave: (fields: Partial<ChecklistItem>) => void
  onClose: () => void
}

export function TaskDialog({ item, onSave, onClose }: TaskDialogProps) {
  const { t } = useTranslation()
  const form = useDraft(
    { label: item.label, notes: item.notes ?? '', category: item.category || 'gear' },
    {
      name: `task:${item.id}`,
      fieldsOf: ({ label, notes, category }) => ({ label: label.trim(), notes: notes.trim(), category }),
      check: ({ label }) => ({
        label: !label.trim() && t('checklists.edit.needsName', 'Say what has to be done'),
      }),
      save: (changes) => onSave(changes),
    },
  )
  return (
    <FormDialog form={form} title={t('checklists.edit.title', 'Edit task')} onClose={onClose}>
      <TextField label={t('checklists.edit.label', 'Task')} {...form.field('label')} />
      <TextArea label={t('checklists.edit.notes', 'Notes')} {...form.field('notes')} />
      <Select
        label={t('checklists.edit.category', 'Group')}
        {...form.field('category')}
        options={checklistCategories.map((entry) => ({ value: entry.key, label: categoryName(t, entry) }))}
      />
    </FormDialog>
  )
}
