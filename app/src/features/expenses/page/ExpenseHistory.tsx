import { expenseStatusName } from '@/data/billing'
import type { Expense } from '@/data/records/expenses'
import { useTranslation } from '@/i18n'
import { formatDateTime } from '@/shared/utils/dates'

/** What has happened to an expense, the latest first. */
export function ExpenseHistory({ expense: { createdAt, statusEvents = [] } }: { expense: Expense }) {
  const { t, locale } = useTranslation()
  return (
    <section className="facts">
      <h2>{t('expenses.history.title', 'What happened')}</h2>
      {statusEvents.toReversed().map(({ id, status, at, deleted }) => (
        <p key={id} className="line">
          <span className="grow">
            {deleted ? t('expenses.history.deleted', 'Deleted') : expenseStatusName(status, locale)}
          </span>
          <span className="muted">{formatDateTime(at)}</span>
        </p>
      ))}
      {createdAt && (
        <p className="line">
          <span className="grow">{t('expenses.history.made', 'Written down')}</span>
          <span className="muted">{formatDateTime(createdAt)}</span>
        </p>
      )}
    </section>
  )
}
