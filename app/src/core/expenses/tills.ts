import { cashRegisters } from '@/data/records/cashRegisters'
import type { Expense } from '@/data/records/expenses'
import { isInBooksOf } from '../companies'
import { getRecords } from '../records'

/** Whoever pays in cash takes it from the till, if there is one. */
export const tillOf = (expense: Pick<Expense, 'companyId'>) =>
  getRecords(cashRegisters)
    .filter(({ status }) => status === 'active')
    .find(isInBooksOf(expense))

/** What changes in a draft with the company whose expense it is: each has its own tills. */
export const fieldsOfCompany = (
  { cashRegisterId }: Expense,
  companyId: string,
): Pick<Expense, 'companyId' | 'cashRegisterId'> => ({
  companyId,
  cashRegisterId: cashRegisterId && tillOf({ companyId })?.id,
})
