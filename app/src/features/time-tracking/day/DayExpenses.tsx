/*
 * Lists the receipts linked to one day and offers others to link, newest first, or a form for a
 * new one. `useDayExpenseLinks` sorts the loaded expenses into linked and linkable ones and makes
 * the changes; this component turns its results into record updates and its refusals into toasts.
 * The form gets the date, the entry and, where there is one, the project through its address, so
 * that a new receipt can refer to the day.
 */
import { Link2, Receipt, Unlink } from 'lucide-react'
import { memo } from 'react'
import { updateRecord, useLoaded } from '@/core/records'
import { actingUid } from '@/data/auth'
import { priceIn } from '@/data/billing'
import { type Expense, expenses } from '@/data/records/expenses'
import { useTranslation } from '@/i18n'
import { Button, ButtonLink, IconButton, Menu } from '@/shared/components'
import { useHasPage } from '@/shared/contexts/registries'
import { showToast } from '@/shared/services/showToast'
import { formatDate } from '@/shared/utils/dates'
import { currencyUnit } from '@/shared/utils/readAmount'
import { useFigures } from '../useFigures'
import { useDayExpenseLinks } from './useDayExpenseLinks'
import './DayExpenses.css'

/** How many receipts are offered, the newest first: people mostly look for those. */
const offered = 12

interface DayExpensesProps {
  entryId: string
  date: string
  /**
   * May be missing or null; the form is then opened without a project.
   */
  projectId?: string | null
}

/** The receipts of a day, so that they can leave with its timesheet. Typed times don't draw them anew. */
export const DayExpenses = memo(function DayExpenses({ entryId, date, projectId }: DayExpensesProps) {
  const { t } = useTranslation()
  const { money } = useFigures()
  // The page may not be registered; its button is then left out, while linking stays possible.
  const hasForm = useHasPage('/accounting/expenses/manual')
  const all = useLoaded(expenses)
  const { linked, linkableExpenses, subtotalEur, link, unlink } = useDayExpenseLinks({
    entry: { id: entryId },
    expenses: all,
    // Gets the full list back and finds the changes by identity: an expense that is still the same
    // object counts as unchanged. If one of 40 comes back as a new copy, one record is updated,
    // and in it only the link. The hook must therefore copy what it changes, as an expense altered
    // in place would not be written.
    setExpenses: (next) => {
      const known = new Set(all)
      // Only changed links are written: sync may have added other expenses meanwhile.
      for (const { id, linkedTimeEntryId } of next.filter((expense) => !known.has(expense)))
        updateRecord(expenses, id, { linkedTimeEntryId })
    },
    currentUid: actingUid(),
    onError: (reason) =>
      showToast({
        type: 'error',
        title: t('timeTracking.dayExpenses.refused', 'The expense was not linked.'),
        message: reason,
      }),
  })
  // An empty vendor is passed over like a missing one, then the description, so the line and its
  // unlink label have a name.
  const nameOf = ({ vendor, description }: { vendor?: string; description?: string }) =>
    vendor || description || t('timeTracking.dayExpenses.unnamed', 'Expense')
  // The unit follows the currency that `priceIn` returns, not the euro asked for, so amount and
  // sign belong together.
  const priceOf = (expense: Expense) => {
    const { amount, currency } = priceIn('EUR', expense)
    return `${money(amount)} ${currencyUnit(currency)}`
  }
  // Comes after the hooks, which have to run in the same order on each draw. With no expenses to
  // link and no form to add one, there is nothing to offer.
  if (!all.length && !hasForm) return null
  const query = new URLSearchParams({
    date,
    timeEntry: entryId,
    ...(projectId && { project: projectId }),
  })
  // `toSorted` leaves the hook's list in its order. Dates compare as text in reverse, so
  // 2026-12-07 stands before 2026-12-01, and an expense without a date goes last. The cut comes
  // after sorting; before it, newer receipts could be lost.
  const newest = linkableExpenses
    .toSorted((a, b) => (b.occurredAt ?? '').localeCompare(a.occurredAt ?? ''))
    .slice(0, offered)
  return (
    <div className="day-expenses">
      {linked.map((expense) => (
        <p key={expense.id} className="line">
          <Receipt aria-hidden="true" />
          <span className="grow clip">{nameOf(expense)}</span>
          {priceOf(expense)}
          <IconButton
            icon={Unlink}
            size="sm"
            label={t('timeTracking.dayExpenses.unlink', 'Unlink {name}', { name: nameOf(expense) })}
            onClick={() => unlink(expense.id)}
          />
        </p>
      ))}
      {linked.length > 1 && (
        <p className="line">
          <b className="grow">{t('timeTracking.dayExpenses.sum', 'Expenses of the day')}</b>
          <b>{money(subtotalEur)} €</b>
        </p>
      )}
      <p className="line">
        {hasForm && (
          <ButtonLink size="sm" icon={Receipt} to={`/accounting/expenses/manual?${query}`}>
            {t('timeTracking.dayExpenses.add', 'Add expense')}
          </ButtonLink>
        )}
        {newest.length > 0 && (
          <Menu
            align="start"
            trigger={
              <Button size="sm" variant="quiet" icon={Link2}>
                {t('timeTracking.dayExpenses.link', 'Link expense')}
              </Button>
            }
            items={newest.map((expense) => ({
              label: nameOf(expense),
              detail: `${formatDate(expense.occurredAt)} · ${priceOf(expense)}`,
              onSelect: () => link(expense.id),
            }))}
          />
        )}
      </p>
    </div>
  )
})
