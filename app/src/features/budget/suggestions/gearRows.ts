import { budgetProviderKey, isPaidFor } from '@/data/budget'
import { comingItems } from '@/data/projects'
import type { Category, Project, ProviderAssignment } from '@/types'

export interface RentedRow {
  assignmentId: string
  name: string
  quantity: number
  rate: number | undefined
  /** What a connection asks in another currency, which the budget can't add up. */
  foreign: { rate: number; currency: string } | undefined
  /** The days that were agreed with a connection. */
  days: number | undefined
  /** The card of gear that comes for some days, which it is paid for. */
  list: Category
  assignment: ProviderAssignment
}

/** What one house or connection supplies, with its rates. */
export const rentedRowsOf = ({ categories, temporaryGear }: Project, budgetKey: string): RentedRow[] =>
  [...categories, ...temporaryGear].flatMap((list) =>
    comingItems([list]).flatMap(({ name, quantity, providerAssignments = [] }) =>
      providerAssignments
        .filter((assignment) => isPaidFor(assignment) && budgetProviderKey(assignment) === budgetKey)
        .map((assignment) => ({
          assignmentId: assignment.id,
          name,
          quantity: assignment.quantity ?? quantity,
          rate: assignment.customRate,
          foreign:
            assignment.agreedRate && assignment.agreedCurrency
              ? { rate: assignment.agreedRate, currency: assignment.agreedCurrency }
              : undefined,
          days: assignment.agreedDays,
          list,
          assignment,
        })),
    ),
  )

export interface BoughtRow {
  id: string
  name: string
  quantity: number
  price: number | undefined
}

/**
 * What nobody supplies has to be bought, unless a timesheet says that somebody has used their own. A row with a price
 * stays here, whoever supplies it later.
 */
export function boughtRowsOf({ categories, temporaryGear, billingSettings = {} }: Project): BoughtRow[] {
  const prices = new Map(billingSettings.purchases?.map(({ id, price }) => [id, price]))
  return comingItems([...categories, ...temporaryGear]).flatMap(
    ({ id, name, quantity, providerAssignments, _ttSyncKey }) =>
      (providerAssignments?.length || _ttSyncKey) && !prices.has(id)
        ? []
        : [{ id, name, quantity, price: prices.get(id) }],
  )
}
