/*
 * Serves for editing a template and for a new one; whether `template` is given decides the title,
 * the button and the way of saving. The draft holds plain text, with the tags in one line parted
 * by commas. `fieldsOf` turns that text into the fields of a record, and `save` works with those.
 */
import { addRecord, updateRecord } from '@/core/records'
import { type ProjectTemplate, templates } from '@/data/records/templates'
import { useTranslation } from '@/i18n'
import { FormDialog, TextArea, TextField } from '@/shared/components'
import { findTooLong } from '@/shared/components/findTooLong'
import { useDraft } from '@/shared/hooks/forms/useDraft'

interface TemplateDialogProps {
  /** Without one the dialog makes a new one, with an empty gear list. */
  template?: ProjectTemplate
  onClose: () => void
  /** Called with what is new, once it is stored. */
  onCreate?: (template: ProjectTemplate) => void
}

/** What a template is called, and when to take it. */
export function TemplateDialog({ template, onClose, onCreate }: TemplateDialogProps) {
  const { t } = useTranslation()
  const form = useDraft(
    {
      name: template?.name ?? '',
      description: template?.description ?? '',
      tags: template?.tags?.join(', ') ?? '',
    },
    {
      name: `template:${template?.id ?? 'new'}`,
      // The tags "tv, , ad,tv" become "tv" and "ad": each part is trimmed, `flatMap` drops the
      // empty ones and the set drops repeats. Case counts, so "TV" and "tv" stay two tags.
      fieldsOf: ({ name, description, tags }) => ({
        name: name.trim(),
        description: description.trim(),
        tags: [...new Set(tags.split(',').flatMap((tag) => tag.trim() || []))],
      }),
      // A name of spaces alone is refused, since `fieldsOf` would trim it to nothing.
      check: ({ name, description }) => ({
        name: !name.trim() && t('templates.edit.nameless', 'A template needs a name.'),
        description: findTooLong(t, description),
      }),
      // An existing template gets only the changes, so fields that were not edited are not written
      // again. A new record has nothing to merge changes into and needs the whole set, plus the
      // empty lists that this dialog has no fields for.
      save: (changes, whole) => {
        if (template) return updateRecord(templates, template.id, changes)
        return onCreate?.(addRecord(templates, { ...whole, categories: [], temporaryGear: [] }, { place: 0 }))
      },
    },
  )
  return (
    <FormDialog
      form={form}
      onClose={onClose}
      title={template ? t('templates.edit.title', 'Edit template') : t('templates.new', 'New template')}
      action={template ? undefined : t('templates.create', 'Create template')}
    >
      <TextField label={t('templates.edit.name', 'Name')} {...form.field('name')} autoComplete="off" />
      <TextArea label={t('templates.edit.description', 'Description')} {...form.field('description')} />
      <TextField
        label={t('templates.edit.tags', 'Tags')}
        hint={t('templates.edit.tagsHint', 'Parted by commas')}
        {...form.field('tags')}
      />
    </FormDialog>
  )
}
