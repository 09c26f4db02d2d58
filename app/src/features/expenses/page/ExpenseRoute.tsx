import { useNavigate, useParams } from 'react-router'
import { useCrewCosts } from '@/core/expenses'
import { useRecord } from '@/core/records'
import { expenses } from '@/data/records/expenses'
import { useTranslation } from '@/i18n'
import { MissingRecord } from '@/shared/components/MissingRecord'
import { PageSkeleton } from '@/shared/components/PageSkeleton'
import { CrewCostPage } from '../crew/CrewCostPage'
import { ExpensePage } from './ExpensePage'

/** The page of the expense that the address names. */
export default function ExpenseRoute() {
  const { t } = useTranslation()
  const { id = '' } = useParams()
  const navigate = useNavigate()
  const expense = useRecord(expenses, id)
  const { costs, isLoading } = useCrewCosts()
  const cost = expense ? undefined : costs.find((one) => one.expense.id === id)
  if (cost) return <CrewCostPage key={id} cost={cost} />
  if (!expense && isLoading) return <PageSkeleton />
  if (!expense || expense.deleted) {
    return (
      <MissingRecord
        title={t('expenses.page.missing', 'This expense is not here')}
        description={t(
          'expenses.page.missingText',
          'It was deleted, or belongs to another account. One from another device may still be on its way.',
        )}
        action={{
          label: t('expenses.page.all', 'All expenses'),
          onClick: () => void navigate('/accounting/expenses'),
        }}
      />
    )
  }
  return <ExpensePage key={id} id={id} title={t('accounting.detail.title', 'Expense')} />
}
