import { payInvoice } from '@/core/invoices'
import { inOneStep, offerUndo } from '@/core/records'
import { earlyPaymentOf } from '@/data/banking'
import { inEuros } from '@/data/invoices'
import type { Invoice } from '@/data/records/invoices'
import { useTranslation } from '@/i18n'
import { FormDialog, ToggleSwitch } from '@/shared/components'
import { DayField } from '@/shared/components/DayField'
import { formatSum } from '@/shared/components/sales'
import { useDraft } from '@/shared/hooks/forms/useDraft'
import { useToday } from '@/shared/hooks/ui/useToday'

interface PaidTogetherDialogProps {
  invoices: readonly Invoice[]
  /** What is still to be paid, by invoice. */
  open: ReadonlyMap<string, number>
  onClose: () => void
}

/**
 * Notes that several invoices were paid, as when somebody goes through their account once a month: in full, or by all who
 * may keep a discount without that.
 */
export function PaidTogetherDialog({ invoices, open, onClose }: PaidTogetherDialogProps) {
  const { t, tPlural, locale } = useTranslation()
  const form = useDraft(
    { paidAt: useToday(), takesSkonto: false },
    {
      name: null,
      check: ({ paidAt }) => ({ paidAt: !paidAt && t('accounting.recurring.needsDay', 'Choose the day.') }),
      save: (_, { paidAt, takesSkonto }) => {
        const message = tPlural('invoices.bulk.paid', invoices.length, {
          one: '{count} invoice marked as paid',
          other: '{count} invoices marked as paid',
        })
        const changes = inOneStep(
          () => {
            for (const invoice of invoices) {
              const early = takesSkonto && earlyPaymentOf(invoice, paidAt, open.get(invoice.id))
              payInvoice(invoice.id, { paidAt, paymentMethod: 'bank_transfer', ...early }, message)
            }
          },
          { description: message },
        )
        offerUndo(message, changes)
      },
    },
  )
  const { paidAt, takesSkonto } = form.values
  const inAll = (amountOf: (invoice: Invoice, left: number) => number) =>
    invoices.reduce((sum, one) => sum + inEuros(amountOf(one, open.get(one.id) ?? 0), one), 0)
  const skonto = inAll((invoice, left) => earlyPaymentOf(invoice, paidAt, left)?.discount ?? 0)
  const sum = inAll((_, left) => left) - (takesSkonto ? skonto : 0)
  return (
    <FormDialog
      form={form}
      title={t('invoices.paid.title', 'Mark as paid')}
      action={t('invoices.paid.title', 'Mark as paid')}
      summary={`${formatSum(sum, locale)} €`}
      onClose={onClose}
    >
      <DayField label={t('invoices.paid.day', 'Paid on')} {...form.field('paidAt')} />
      {skonto > 0 && (
        <ToggleSwitch
          label={t('banking.withSkonto', 'Write off {amount} as Skonto', {
            amount: `${formatSum(skonto, locale)} €`,
          })}
          checked={takesSkonto}
          onChange={() => form.set({ takesSkonto: !takesSkonto })}
        />
      )}
    </FormDialog>
  )
}
