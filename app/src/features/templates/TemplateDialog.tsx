import { useState } from 'react'
import { updateRecord } from '@/core/records'
import { type ProjectTemplate, templates } from '@/data/records/templates'
import { useTranslation } from '@/i18n'
import { Button, Dialog, TextArea, TextField } from '@/shared/components'

export function TemplateDialog({ template, onClose }: { template: ProjectTemplate; onClose: () => void }) {
  const { t } = useTranslation()
  const [name, setName] = useState(template.name)
  const [description, setDescription] = useState(template.description ?? '')
  const [tags, setTags] = useState(template.tags?.join(', ') ?? '')
  const [hasTried, setHasTried] = useState(false)

  const save = () => {
    setHasTried(true)
    if (!name.trim()) return
    const words = tags.split(',').map((tag) => tag.trim())
    updateRecord(templates, template.id, {
      name: name.trim(),
      description: description.trim(),
      tags: [...new Set(words.filter(Boolean))],
    })
    onClose()
  }
  return (
    <Dialog
      isOpen
      onClose={onClose}
      onSubmit={save}
      title={t('templates.edit.title', 'Edit template')}
      actions={
        <>
          <Button onClick={onClose}>{t('ui.cancel', 'Cancel')}</Button>
          <Button type="submit" variant="primary">
            {t('ui.save', 'Save')}
          </Button>
        </>
      }
    >
      <TextField
        label={t('templates.edit.name', 'Name')}
        value={name}
        onChange={setName}
        error={hasTried && !name.trim() && t('templates.edit.nameless', 'A template needs a name.')}
      />
      <TextArea
        label={t('templates.edit.description', 'Description')}
        value={description}
        onChange={setDescription}
      />
      <TextField
        label={t('templates.edit.tags', 'Tags')}
        hint={t('templates.edit.tagsHint', 'Parted by commas')}
        value={tags}
        onChange={setTags}
      />
    </Dialog>
  )
}
