import type { ExpenseStatus } from '@/data/records/expenses'
import { useTranslation } from '@/i18n'

const order: readonly ExpenseStatus[] = ['draft', 'submitted', 'approved', 'final', 'paid', 'reimbursed']

export const isStepBack = (status: ExpenseStatus, from: ExpenseStatus = 'draft'): boolean =>
  order.indexOf(status) < order.indexOf(from)

/** What a button says that brings an expense there. */
export function useStepName() {
  const { t } = useTranslation()
  return (status: ExpenseStatus, from: ExpenseStatus = 'draft'): string => {
    const isBack = isStepBack(status, from)
    if (status === 'draft') return t('expenses.step.draft', 'Back to draft')
    if (isBack) {
      return status === 'final'
        ? t('expenses.step.unpaid', 'Not paid yet')
        : t('expenses.step.back', 'Take the last step back')
    }
    const names: Readonly<Partial<Record<ExpenseStatus, string>>> = {
      final: t('expenses.step.final', 'Finalize'),
      paid: t('expenses.step.paid', 'Mark as paid'),
      submitted: t('expenses.step.submitted', 'Hand in'),
      approved: t('expenses.step.approved', 'Approve'),
      reimbursed: t('expenses.step.reimbursed', 'Mark as reimbursed'),
    }
    return names[status] ?? status
  }
}
