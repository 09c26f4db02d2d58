/*
 * Edits the name of a session and, when it belongs to no shooting day, its production and date
 * too. The draft starts from the entry, is checked field by field and is written back with one
 * update.
 */
import { updateTransferSession } from '@/core/data-management'
import { useTranslation } from '@/i18n'
import { FormDialog, TextField } from '@/shared/components'
import { DayField } from '@/shared/components/DayField'
import { useDraft } from '@/shared/hooks/forms/useDraft'
import type { HistoryEntry } from './useSessionHistory'

/** A session of a shooting day takes date and production from there. */
export function SessionEditModal({ entry, onClose }: { entry: HistoryEntry; onClose: () => void }) {
  const { t } = useTranslation()
  const { session, day, projectName, date } = entry
  // Holds production and date for a session without a day. The fields are drawn, and their values
  // saved, only when it exists and there is no day.
  const { sessionForm } = session
  const form = useDraft(
    { id: session.id, label: session.label, productionName: projectName, date },
    {
      name: 'transferSession',
      // A field passes when its value here is false. With a day the production is not checked,
      // since it cannot be edited.
      check: ({ label, productionName }) => ({
        label: !label.trim() && t('dataManagement.history.labelFault', 'Write a name.'),
        productionName:
          !day &&
          !productionName.trim() &&
          t('dataManagement.project.nameFault', 'Write the name of the production.'),
      }),
      // The label is written only if it changed, but the form is rebuilt from the whole draft, so
      // untouched fields keep their values. The date is shortened to six digits: 2026-01-02
      // becomes 20260102, then 260102.
      save: (changes, whole) =>
        void updateTransferSession(session.id, {
          ...(changes.label && { label: changes.label.trim() }),
          ...(!day &&
            sessionForm && {
              sessionForm: {
                ...sessionForm,
                productionName: whole.productionName.trim(),
                sessionDate: whole.date.replaceAll('-', '').slice(2),
              },
            }),
        }),
    },
  )
  return (
    <FormDialog
      form={form}
      title={t('dataManagement.history.edit', 'Edit session')}
      width={440}
      onClose={onClose}
    >
      <TextField
        label={t('dataManagement.editor.templateName', 'Name')}
        maxLength={200}
        {...form.field('label')}
      />
      {!day && sessionForm && (
        <>
          <TextField
            label={t('dataManagement.project.name', 'Name of the production')}
            {...form.field('productionName')}
          />
          <DayField label={t('dataManagement.day.date', 'Date')} {...form.field('date')} />
        </>
      )}
    </FormDialog>
  )
}
