import { addSchedule } from '@/core/invoices'
import { addMonths, startOfCycle } from '@/data/invoices'
import type { Invoice } from '@/data/records/invoices'
import { useTranslation } from '@/i18n'
import { ScheduleForm } from '@/shared/components/sales'
import { useToday } from '@/shared/hooks/ui/useToday'
import { showToast } from '@/shared/services/showToast'
import { formatDate } from '@/shared/utils/dates'

/** The same day of the next month in which it is still to come. */
function nextMonthOf(day: string, today: string): string {
  let months = 1
  while (addMonths(day, months) < today) months++
  return addMonths(day, months)
}

/** Lets an invoice come again. This one counts as the first: the next follows a month later. */
export function MakeRecurringDialog({ invoice, onClose }: { invoice: Invoice; onClose: () => void }) {
  const { t } = useTranslation()
  const today = useToday()
  const day = invoice.invoiceDate || today
  return (
    <ScheduleForm
      title={t('invoices.recurring.title', 'Make recurring')}
      action={t('invoices.recurring.title', 'Make recurring')}
      schedule={{
        name: invoice.linkedSourceNameSnapshot || invoice.customerSnapshot?.name || '',
        cadence: 'monthly',
        intervalMonths: null,
        nextRunDate: nextMonthOf(day, today),
        endDate: null,
        maxOccurrences: null,
      }}
      onSave={({ nextRunDate, ...fields }) => {
        addSchedule(invoice, { ...fields, nextRunDate, startDate: startOfCycle(day, nextRunDate) })
        showToast({
          type: 'success',
          message: t('invoices.recurring.done', 'The next draft comes on {date}.', {
            date: formatDate(nextRunDate),
          }),
        })
      }}
      onClose={onClose}
    />
  )
}
