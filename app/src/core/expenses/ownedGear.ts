import { roundMoney } from '@common/money'
import type { Changes } from '@/data/changes'
import { countUnits } from '@/data/owned-gear'
import type { Expense } from '@/data/records/expenses'
import { addOwnedGear, updateOwnedGear } from '../owned-gear'
import { inOneStep } from '../records'
import { editExpense } from './editExpenses'
import { hasPriceOf, seedOf } from './priceOfPurchase'

/** Makes a piece of own gear of what was bought. Answers its id, and what undoes it. */
export function addToOwnedGear(expense: Expense): { id: string; changes: Changes } {
  let id = ''
  const changes = inOneStep(() => {
    const [item] = addOwnedGear([{ ...seedOf(expense), quantity: 1 }])
    id = item?.id ?? ''
    editExpense(expense.id, { linkedOwnedGearId: id })
  })
  return { id, changes }
}

/**
 * Says that own gear was bought with this expense. From then on its price counts over the years: what the gear doesn't
 * say of its purchase comes from here, or the money would be in no books.
 */
export const linkOwnedGear = (expense: Expense, gearId: string) =>
  inOneStep(() => {
    const { purchase_price, purchase_date, companyId } = seedOf(expense)
    updateOwnedGear([gearId], (item) => ({
      ...item,
      ...(!item.purchase_price &&
        purchase_price && { purchase_price: roundMoney(purchase_price / countUnits(item)) }),
      ...(!item.purchase_date && purchase_date && { purchase_date }),
      ...(companyId && { companyId }),
    }))
    editExpense(expense.id, { linkedOwnedGearId: gearId })
  })

/**
 * Says that an expense bought no own gear after all: it counts at once again. The price that the gear has from it goes
 * too, or the money would be in the books twice.
 */
export const unlinkOwnedGear = (expense: Expense) =>
  inOneStep(() => {
    const seed = seedOf(expense)
    const { id, linkedOwnedGearId: gearId } = expense
    if (gearId) {
      updateOwnedGear([gearId], (item) => {
        if (!hasPriceOf(item, seed)) return item
        const { purchase_price: _price, purchase_date: _date, ...others } = item
        return others
      })
    }
    editExpense(id, { linkedOwnedGearId: null })
  })
