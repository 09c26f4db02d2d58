/*
 * Shows one expense's status as a symbol with a word, and lets a warning take the place of both.
 */
import { daysOverdue, expenseStatusName, isOpenBill, needsRate } from '@/data/billing'
import type { Expense, ExpenseStatus as StatusName } from '@/data/records/expenses'
import { useTranslation } from '@/i18n'
import { Status, type StatusLevel } from '@/shared/components'
import { useToday } from '@/shared/hooks/ui/useToday'

/**
 * Being a full Record, this makes the type check fail when a status is added without a level.
 */
const levels: Readonly<Record<StatusName, StatusLevel>> = {
  draft: 'ring',
  submitted: 'half',
  partially_paid: 'half',
  final: 'full',
  approved: 'full',
  paid: 'full',
  reimbursed: 'full',
}

interface ExpenseStatusProps {
  expense: Expense
  /** Phones show the word too: beside the status there is no other fact. */
  isAlone?: boolean
}

/** How far an expense has come, or what it waits for. */
export function ExpenseStatus({ expense, isAlone = false }: ExpenseStatusProps) {
  const { t, tPlural, locale } = useTranslation()
  const today = useToday()
  const { status = 'draft' } = expense
  // Days count only for a bill that is still open; anything else has 0 and so cannot be late.
  const late = isOpenBill(expense) ? daysOverdue(expense, today) : 0
  // A missing rate goes before lateness. With a rate and 3 days overdue this is '3 days late'
  // under a triangle; with 0 it is false, and the status itself shows.
  const warning = needsRate(expense)
    ? t('expenses.status.noRate', 'Rate missing')
    : late > 0 &&
      tPlural('invoices.status.late', late, { one: '{count} day late', other: '{count} days late' })
  return (
    <Status isQuiet={!warning} level={warning ? 'triangle' : levels[status]} compact={!isAlone}>
      {warning || expenseStatusName(status, locale)}
    </Status>
  )
}
