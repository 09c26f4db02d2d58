import { payInvoice } from '@/core/invoices'
import { inOneStep, offerUndo } from '@/core/records'
import type { Invoice } from '@/data/records/invoices'
import { useTranslation } from '@/i18n'
import { FormDialog } from '@/shared/components'
import { DayField } from '@/shared/components/DayField'
import { formatSum } from '@/shared/components/sales'
import { useDraft } from '@/shared/hooks/forms/useDraft'
import { useToday } from '@/shared/hooks/ui/useToday'

interface PaidTogetherDialogProps {
  invoices: readonly Invoice[]
  /** What the invoices come to, in euros. */
  open: number
  onClose: () => void
}

/** Notes that several invoices were paid in full, as when somebody goes through their account once a month. */
export function PaidTogetherDialog({ invoices, open, onClose }: PaidTogetherDialogProps) {
  const { t, tPlural, locale } = useTranslation()
  const form = useDraft(
    { paidAt: useToday() },
    {
      name: null,
      check: ({ paidAt }) => ({ paidAt: !paidAt && t('accounting.recurring.needsDay', 'Choose the day.') }),
      save: (_, { paidAt }) => {
        const message = tPlural('invoices.bulk.paid', invoices.length, {
          one: '{count} invoice marked as paid',
          other: '{count} invoices marked as paid',
        })
        const changes = inOneStep(
          () => {
            for (const { id } of invoices) payInvoice(id, { paidAt, paymentMethod: 'bank_transfer' }, message)
          },
          { description: message },
        )
        offerUndo(message, changes)
      },
    },
  )
  return (
    <FormDialog
      form={form}
      title={t('invoices.paid.title', 'Mark as paid')}
      action={t('invoices.paid.title', 'Mark as paid')}
      summary={`${formatSum(open, locale)} €`}
      onClose={onClose}
    >
      <DayField label={t('invoices.paid.day', 'Paid on')} {...form.field('paidAt')} />
    </FormDialog>
  )
}
