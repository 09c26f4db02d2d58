import { Suspense } from 'react'
import { Link } from 'react-router'
import { useLoaded } from '@/core/records'
import { type Expense, expenses } from '@/data/records/expenses'
import { useTranslation } from '@/i18n'
import { Facts } from '@/shared/components/Facts'
import { formatCurrency } from '@/shared/utils/currency'
import { formatDate } from '@/shared/utils/dates'

/** What was paid for an item, such as a repair. They are a long list, and come after the rest of the editor. */
export const LinkedExpenses = ({ itemId }: { itemId: string }) => (
  <Suspense fallback={null}>
    <Expenses itemId={itemId} />
  </Suspense>
)

function Expenses({ itemId }: { itemId: string }) {
  const { t, locale } = useTranslation()
  const linked = useLoaded(expenses).filter(
    ({ linkedOwnedGearId, deleted }) => itemId && linkedOwnedGearId === itemId && !deleted,
  )
  if (!linked.length) return null
  const textOf = ({ occurredAt, vendor, description, amountOriginal, currencyOriginal = 'EUR' }: Expense) =>
    [
      occurredAt && formatDate(occurredAt),
      vendor || description,
      amountOriginal && formatCurrency(amountOriginal, currencyOriginal, { locale }),
    ]
      .filter(Boolean)
      .join(' · ')
  return (
    <section>
      <h3>{t('ownedGear.expenses.title', 'Linked expenses')}</h3>
      <Facts>
        {linked.map((expense) => (
          <li key={expense.id}>
            <Link to={`/accounting/expenses/${encodeURIComponent(expense.id)}`}>
              {textOf(expense) || t('ownedGear.expenses.one', 'Expense')}
            </Link>
          </li>
        ))}
      </Facts>
    </section>
  )
}
