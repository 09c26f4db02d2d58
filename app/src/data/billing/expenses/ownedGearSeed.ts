import type { Expense } from '@/data/records/expenses'
import type { OwnedGearItem } from '@/data/records/ownedGear'

/** What a piece of own gear begins with that was bought with an expense. */
export function ownedGearSeedFromExpense(
  expense: Expense | null | undefined,
): Partial<Pick<OwnedGearItem, 'label' | 'purchase_price' | 'purchase_date'>> {
  const { description, vendor, amountEur = 0, amountOriginal = 0, occurredAt } = expense ?? {}
  const label = description?.trim() || vendor?.trim()
  const price = [amountEur, amountOriginal].find((amount) => amount > 0)
  const day = occurredAt?.trim()
  return {
    ...(label && { label }),
    ...(price && { purchase_price: price }),
    ...(day && { purchase_date: day }),
  }
}
