/*
 * Records a payment against a bill in a draft form and hands it to payBill. The open sum from
 * outstandingOf is the starting amount, the upper limit of the check and the base of the Skonto.
 * While somebody types, Skonto and rest are worked out anew on each render, to show what stays
 * open and whether the write-off switch appears. On saving, the discount is worked out from the
 * submitted values, and the result of payBill goes to offerUndo, so that the payment can be taken
 * back.
 */
import { payBill } from '@/core/expenses'
import { offerUndo } from '@/core/records'
import { outstandingOf, skontoTaken } from '@/data/billing'
import type { Expense } from '@/data/records/expenses'
import { useTranslation } from '@/i18n'
import { FormDialog, Select, TextField, ToggleSwitch } from '@/shared/components'
import { AmountField } from '@/shared/components/AmountField'
import { CashRegisterField, useCashRegisters } from '@/shared/components/CashRegisterField'
import { DayField } from '@/shared/components/DayField'
import { useDraft } from '@/shared/hooks/forms/useDraft'
import { useToday } from '@/shared/hooks/ui/useToday'
import { formatSum } from '@/shared/utils/readAmount'
import { Fields } from '../Fields'

/** Notes what was paid of a bill. Less than what is open leaves the rest to be paid. */
export function PayBillDialog({ bill, onClose }: { bill: Expense; onClose: () => void }) {
  const { t, locale } = useTranslation()
  const open = outstandingOf(bill)
  const today = useToday()
  const [till] = useCashRegisters(bill)
  const form = useDraft(
    { amount: open, date: today, method: 'bank', registerId: till?.id ?? '', note: '', takesSkonto: true },
    {
      name: null,
      // The test is written as !(amount > 0) so that zero, a negative number and NaN all fail; an
      // emptied amount field arrives here as 0. With 100 open, 0 asks for an amount, 120 is too
      // much, and 40 passes as a part payment.
      check: ({ amount, date }) => ({
        amount:
          (!(amount > 0) && t('expenses.pay.noAmount', 'Write what was paid.')) ||
          (amount > open &&
            t('expenses.pay.tooMuch', 'Only {amount} € are open.', { amount: formatSum(open, locale) })),
        date: !date && t('expenses.pay.noDate', 'Choose the day.'),
      }),
      save: (_, { note, takesSkonto, ...payment }) => {
        // takesSkonto starts as true and stays so while the switch is hidden, so it is the result
        // of skontoTaken that decides whether anything is written off.
        const discount = takesSkonto ? skontoTaken(open, payment.amount) : 0
        offerUndo(
          t('expenses.pay.done', 'Payment recorded'),
          payBill(bill.id, { ...payment, discount, note: note.trim() }),
        )
      },
    },
  )
  const { field, values, set } = form
  const skonto = skontoTaken(open, values.amount)
  // With 100 open, 60 paid and no Skonto, 40 stay open. The summary ignores less than half a cent,
  // since sums of floats can leave a tiny remainder.
  const rest = open - values.amount - (values.takesSkonto ? skonto : 0)
  return (
    <FormDialog
      form={form}
      title={t('expenses.bill.pay', 'Record payment')}
      summary={
        rest >= 0.005 && t('expenses.pay.rest', '{amount} € stay open', { amount: formatSum(rest, locale) })
      }
      onClose={onClose}
    >
      <Fields>
        <AmountField
          label={t('expenses.pay.amount', 'Amount')}
          suffix="€"
          {...field('amount')}
          format={formatSum}
          onChange={(amount) => set({ amount: amount ?? 0 })}
        />
        <DayField label={t('expenses.pay.date', 'Paid on')} {...field('date')} />
        <Select
          label={t('expenses.field.paidBy', 'Paid by')}
          {...field('method')}
          options={[
            { value: 'bank', label: t('expenses.field.bank', 'Bank or card') },
            { value: 'cash', label: t('expenses.field.cash', 'Cash') },
          ]}
        />
        {values.method === 'cash' && <CashRegisterField document={bill} {...field('registerId')} />}
        <TextField label={t('expenses.pay.note', 'Note')} {...field('note')} />
      </Fields>
      {skonto > 0 && (
        <ToggleSwitch
          label={t('banking.withSkonto', 'Write off {amount} as Skonto', {
            amount: `${formatSum(skonto, locale)} €`,
          })}
          checked={values.takesSkonto}
          onChange={() => set({ takesSkonto: !values.takesSkonto })}
        />
      )}
    </FormDialog>
  )
}
