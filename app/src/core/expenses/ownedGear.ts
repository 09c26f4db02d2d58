import { roundMoney } from '@common/money'
import { ownedGearSeedFromExpense } from '@/data/billing'
import type { Expense } from '@/data/records/expenses'
import { getIssuer } from '../companies'
import { addOwnedGear } from '../owned-gear'
import { editExpense } from './editExpenses'

/** Makes a piece of own gear of what was bought. Answers its id. */
export function addToOwnedGear(expense: Expense): string {
  const { purchase_price: gross, ...seed } = ownedGearSeedFromExpense(expense)
  // The tax office gives the VAT back, but to a small business: only the rest loses its value.
  const net = getIssuer({ companyId: expense.companyId ?? undefined }).isSmallBusiness
    ? gross
    : gross && roundMoney(gross - (expense.taxAmountEur ?? 0))
  const [item] = addOwnedGear([{ ...seed, quantity: 1, ...(net && { purchase_price: net }) }])
  editExpense(expense.id, { linkedOwnedGearId: item?.id })
  return item?.id ?? ''
}
