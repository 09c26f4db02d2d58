import { updateRecord } from '@/core/records'
import { type ProjectTemplate, templates } from '@/data/records/templates'
import { useTranslation } from '@/i18n'
import { FormDialog, TextArea, TextField } from '@/shared/components'
import { useDraft } from '@/shared/hooks/forms/useDraft'

export function TemplateDialog({ template, onClose }: { template: ProjectTemplate; onClose: () => void }) {
  const { t } = useTranslation()
  const form = useDraft(
    {
      name: template.name,
      description: template.description ?? '',
      tags: template.tags?.join(', ') ?? '',
    },
    {
      name: `template:${template.id}`,
      fieldsOf: ({ name, description, tags }) => ({
        name: name.trim(),
        description: description.trim(),
        tags: [...new Set(tags.split(',').flatMap((tag) => tag.trim() || []))],
      }),
      check: ({ name }) => ({
        name: !name.trim() && t('templates.edit.nameless', 'A template needs a name.'),
      }),
      save: (changes) => updateRecord(templates, template.id, changes),
    },
  )
  return (
    <FormDialog form={form} onClose={onClose} title={t('templates.edit.title', 'Edit template')}>
      <TextField label={t('templates.edit.name', 'Name')} {...form.field('name')} />
      <TextArea label={t('templates.edit.description', 'Description')} {...form.field('description')} />
      <TextField
        label={t('templates.edit.tags', 'Tags')}
        hint={t('templates.edit.tagsHint', 'Parted by commas')}
        {...form.field('tags')}
      />
    </FormDialog>
  )
}
