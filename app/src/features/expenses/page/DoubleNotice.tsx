import type { Expense } from '@/data/records/expenses'
import { useTranslation } from '@/i18n'
import { Button, ButtonLink, Notice } from '@/shared/components'
import { formatDate } from '@/shared/utils/dates'

interface DoubleNoticeProps {
  expense: Expense
  double: Expense
  onSaveAnyway: () => void
}

/** Asks before something is booked twice. */
export function DoubleNotice({ expense, double, onSaveAnyway }: DoubleNoticeProps) {
  const { t } = useTranslation()
  const vendor = double.vendor || expense.vendor || t('expenses.double.noVendor', '— No vendor —')
  const date = formatDate(double.occurredAt || double.dueDate)
  return (
    <Notice
      tone="warning"
      actions={
        <>
          <Button onClick={onSaveAnyway}>{t('expenses.double.save', 'Save anyway')}</Button>
          <ButtonLink variant="quiet" to={`/accounting/expenses/${double.id}`}>
            {t('expenses.double.show', 'Show it')}
          </ButtonLink>
        </>
      }
    >
      {expense.isVendorBill || double.receiptNumber
        ? t('expenses.double.bill', 'A bill from {vendor} with number {n} already exists ({date}).', {
            ...{ vendor, date },
            n: double.receiptNumber || '—',
          })
        : t('expenses.double.receipt', 'An expense like this one is here already: {vendor}, {date}.', {
            vendor,
            date,
          })}
    </Notice>
  )
}
