/*
 * Edits the rhythm and limits of a recurring invoice in a dialog. useDraft holds the values,
 * checks them and saves, while the fields read from it and write patches back. A change of cadence
 * goes through setCadence, because it may also move the next day.
 */
import type { Cadence, RecurringInvoiceSchedule } from '@/data/invoices'
import { useTranslation } from '@/i18n'
import { useDraft } from '@/shared/hooks/forms/useDraft'
import { FormDialog, Select, TextField } from '..'
import { DayField } from '../DayField'
import { NumberField } from '../NumberField'
import './ScheduleForm.css'

export type ScheduleFields = Pick<
  RecurringInvoiceSchedule,
  'name' | 'cadence' | 'intervalMonths' | 'nextRunDate' | 'endDate' | 'maxOccurrences'
>

interface ScheduleFormProps {
  schedule: ScheduleFields
  title: string
  action?: string
  /** The day that follows from how often the invoice comes, for as long as nobody has chosen another. */
  proposeNext?: (cadence: Pick<ScheduleFields, 'cadence' | 'intervalMonths'>) => string
  onSave: (fields: ScheduleFields) => void
  onClose: () => void
}

/** When an invoice comes again, and until when. */
export function ScheduleForm({ schedule, title, action, proposeNext, onSave, onClose }: ScheduleFormProps) {
  const { t } = useTranslation()
  // The first argument of save is ignored: onSave gets the whole set of fields, so the caller need
  // not merge a patch into the old schedule.
  const form = useDraft(schedule, {
    name: 'recurringInvoice',
    // Each entry is a message, or something falsy when the field is fine. Days are compared as
    // strings, which works only for a notation that sorts by time, such as 2025-03-01. An end on
    // the very day of the next invoice passes.
    check: ({ name, nextRunDate, endDate }) => ({
      name: !name.trim() && t('accounting.recurring.needsName', 'Write the name.'),
      nextRunDate: !nextRunDate && t('accounting.recurring.needsDay', 'Choose the day.'),
      endDate:
        !!endDate &&
        endDate < nextRunDate &&
        t('accounting.recurring.endsTooEarly', 'The end lies before the next invoice.'),
    }),
    save: (_, whole) => onSave(whole),
  })
  const { field, set, values } = form
  // Moves the next day along only while it still equals the proposal for the old cadence. If
  // monthly proposes 1 April and the field says so, choosing yearly puts in the yearly proposal;
  // if somebody has set 15 April, that day stays. The comparison needs the values from before the
  // change, hence the function handed to set.
  const setCadence = (cadence: Pick<ScheduleFields, 'cadence' | 'intervalMonths'>) =>
    set((now) => ({
      ...cadence,
      ...(proposeNext && now.nextRunDate === proposeNext(now) && { nextRunDate: proposeNext(cadence) }),
    }))
  // Only custom carries a number of months: choosing it starts with 2, the others set
  // intervalMonths to null. Typed months are cut to whole ones and kept at 1 or more, so 2.7
  // becomes 2, and 0 or an emptied field becomes 1.
  const cadences: { value: Cadence; label: string }[] = [
    { value: 'monthly', label: t('accounting.recurring.monthly', 'Every month') },
    { value: 'quarterly', label: t('accounting.recurring.quarterly', 'Every quarter') },
    { value: 'yearly', label: t('accounting.recurring.yearly', 'Every year') },
    { value: 'custom', label: t('accounting.recurring.everyFew', 'Every few months') },
  ]
  // An emptied last day is stored as null, though its field shows an empty string. The highest
  // count loses its fraction, so 3.9 becomes 3, while an emptied one stays as it is.
  return (
    <FormDialog form={form} title={title} action={action} onClose={onClose}>
      <TextField label={t('accounting.recurring.name', 'Name')} {...field('name')} />
      <div className="schedule-fields">
        <Select
          label={t('accounting.recurring.cadence', 'How often')}
          options={cadences}
          value={values.cadence}
          onChange={(cadence) => setCadence({ cadence, intervalMonths: cadence === 'custom' ? 2 : null })}
        />
        {values.cadence === 'custom' ? (
          <NumberField
            label={t('accounting.recurring.months', 'Months between')}
            value={values.intervalMonths}
            step={1}
            onChange={(months) =>
              setCadence({ cadence: 'custom', intervalMonths: Math.max(1, Math.trunc(months ?? 1)) })
            }
          />
        ) : (
          <span />
        )}
        <DayField label={t('accounting.recurring.next', 'Next invoice')} {...field('nextRunDate')} />
        <DayField
          label={t('accounting.recurring.end', 'Last day')}
          {...field('endDate')}
          value={values.endDate ?? ''}
          onChange={(day) => set({ endDate: day || null })}
        />
        <NumberField
          label={t('accounting.recurring.most', 'At most')}
          unit={t('accounting.recurring.invoices', 'invoices')}
          value={values.maxOccurrences}
          step={1}
          onChange={(count) => set({ maxOccurrences: count && Math.trunc(count) })}
        />
      </div>
    </FormDialog>
  )
}
