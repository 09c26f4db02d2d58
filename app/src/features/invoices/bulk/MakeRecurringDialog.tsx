import { addSchedule, deleteSchedule } from '@/core/invoices'
import { firstRepeat, startOfCycle } from '@/data/invoices'
import type { Invoice } from '@/data/records/invoices'
import { useTranslation } from '@/i18n'
import { ScheduleForm } from '@/shared/components/sales'
import { useToday } from '@/shared/hooks/ui/useToday'
import { showToast } from '@/shared/services/showToast'
import { formatDate } from '@/shared/utils/dates'

/** Lets an invoice come again. This one counts as the first: the next follows a month, a quarter or a year later. */
export function MakeRecurringDialog({ invoice, onClose }: { invoice: Invoice; onClose: () => void }) {
  const { t } = useTranslation()
  const today = useToday()
  const day = invoice.invoiceDate || today
  const monthly = { cadence: 'monthly', intervalMonths: null } as const
  return (
    <ScheduleForm
      title={t('invoices.recurring.title', 'Make recurring')}
      action={t('invoices.recurring.title', 'Make recurring')}
      schedule={{
        name: invoice.linkedSourceNameSnapshot || invoice.customerSnapshot?.name || '',
        ...monthly,
        nextRunDate: firstRepeat(day, monthly, today),
        endDate: null,
        maxOccurrences: null,
      }}
      proposeNext={(cadence) => firstRepeat(day, cadence, today)}
      onSave={({ nextRunDate, ...fields }) => {
        const startDate = startOfCycle(day, nextRunDate)
        const { id } = addSchedule(invoice, { ...fields, nextRunDate, startDate })
        showToast({
          type: 'success',
          message: t('invoices.recurring.done', 'The next draft comes on {date}.', {
            date: formatDate(nextRunDate),
          }),
          action: { label: t('common.undo', 'Undo'), onClick: () => deleteSchedule(id) },
        })
      }}
      onClose={onClose}
    />
  )
}
