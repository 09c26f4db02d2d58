import type { Expense } from '@/data/records/expenses'
import { useTranslation } from '@/i18n'
import { Button, ButtonLink, Notice } from '@/shared/components'
import { formatDate } from '@/shared/utils/dates'

interface DuplicateBillWarningProps {
  expense: Expense
  dupBill: Expense
  onSaveAnyway: () => void
}

/** Asks before something is booked twice. */
export function DuplicateBillWarning({ expense, dupBill, onSaveAnyway }: DuplicateBillWarningProps) {
  const { t } = useTranslation()
  const vendor = dupBill.vendor || expense.vendor || t('expenses.double.noVendor', '— No vendor —')
  const date = formatDate(dupBill.occurredAt || dupBill.dueDate)
  return (
    <Notice
      tone="warning"
      actions={
        <>
          <Button onClick={onSaveAnyway}>{t('expenses.double.save', 'Save anyway')}</Button>
          <ButtonLink variant="quiet" to={`/accounting/expenses/${dupBill.id}`}>
            {t('expenses.double.show', 'Show it')}
          </ButtonLink>
        </>
      }
    >
      {expense.isVendorBill || dupBill.receiptNumber
        ? t('expenses.double.bill', 'A bill from {vendor} with number {n} already exists ({date}).', {
            vendor,
            date,
            n: dupBill.receiptNumber || '—',
          })
        : t('expenses.double.receipt', 'An expense like this one is here already: {vendor}, {date}.', {
            vendor,
            date,
          })}
    </Notice>
  )
}
