import { relinkInvoices } from '@/core/invoices'
import { useRecords } from '@/core/records'
import type { Invoice } from '@/data/records/invoices'
import { projects } from '@/data/records/projects'
import { useTranslation } from '@/i18n'
import { Combobox, FormDialog } from '@/shared/components'
import { useDraft } from '@/shared/hooks/forms/useDraft'

interface RelinkDialogProps {
  selected: readonly Invoice[]
  onClose: () => void
}

/** Says to which project invoices belong. What they charge stays as it is. */
export function RelinkDialog({ selected, onClose }: RelinkDialogProps) {
  const { t } = useTranslation()
  const all = useRecords(projects).filter(({ deletedAt }) => !deletedAt)
  const [first] = selected
  const isShared = selected.every(({ linkedProjectId }) => linkedProjectId === first?.linkedProjectId)
  const form = useDraft(
    { projectId: (isShared && first?.linkedProjectId) || null },
    {
      name: null,
      save: (_, { projectId }) =>
        relinkInvoices(
          selected.map(({ id }) => id),
          all.find(({ id }) => id === projectId) ?? null,
        ),
    },
  )
  return (
    <FormDialog form={form} title={t('invoices.bulk.relink', 'Link to project')} onClose={onClose}>
      <Combobox
        label={t('invoices.filter.project', 'Project')}
        placeholder={t('invoices.bulk.noProject', 'None')}
        options={all.map(({ id, name }) => ({
          value: id,
          label: name || t('project.untitled', 'Untitled project'),
        }))}
        {...form.field('projectId')}
      />
    </FormDialog>
  )
}
