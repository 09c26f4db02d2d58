import { useState } from 'react'
import { checklistCategories } from '@/data/checklists'
import type { ChecklistItem } from '@/data/records/project-sections/checklists'
import { useTranslation } from '@/i18n'
import { Button, Dialog, Select, TextArea, TextField } from '@/shared/components'
import { categoryName } from '../categoryName'

interface TaskDialogProps {
  item: ChecklistItem
  onSave: (fields: Partial<ChecklistItem>) => void
  onClose: () => void
}

export function TaskDialog({ item, onSave, onClose }: TaskDialogProps) {
  const { t } = useTranslation()
  const [label, setLabel] = useState(item.label)
  const [notes, setNotes] = useState(item.notes ?? '')
  const [category, setCategory] = useState(item.category || 'gear')
  return (
    <Dialog
      isOpen
      title={t('checklists.edit.title', 'Edit task')}
      onClose={onClose}
      onSubmit={() => {
        if (!label.trim()) return
        onSave({ label: label.trim(), notes: notes.trim(), category })
        onClose()
      }}
      actions={
        <>
          <Button onClick={onClose}>{t('ui.cancel', 'Cancel')}</Button>
          <Button
            variant="primary"
            type="submit"
            disabledReason={
              label.trim() ? undefined : t('checklists.edit.needsName', 'Say what has to be done')
            }
          >
            {t('checklists.edit.save', 'Save')}
          </Button>
        </>
      }
    >
      <TextField label={t('checklists.edit.label', 'Task')} value={label} onChange={setLabel} />
      <TextArea label={t('checklists.edit.notes', 'Notes')} value={notes} onChange={setNotes} />
      <Select
        label={t('checklists.edit.category', 'Group')}
        value={category}
        onChange={setCategory}
        options={checklistCategories.map((entry) => ({ value: entry.key, label: categoryName(t, entry) }))}
      />
    </Dialog>
  )
}
