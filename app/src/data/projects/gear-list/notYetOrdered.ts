import { generateId } from '@/shared/utils/generateId'
import type { Category, GearItem } from '@/types'
import { assignmentsOf } from './assignments'

/**
 * A copied row: neither a rental house nor a colleague has heard of it yet. What was struck out stays so, and prices stay
 * until there is another offer. Its suppliers have ids of their own, too: by them invoices know what they have billed.
 */
export function notYetOrdered(item: GearItem): GearItem {
  const { status, providerAssignments } = item
  return {
    ...item,
    ...(status && status !== 'canceled' && { status: 'needed' as const }),
    ...(Array.isArray(providerAssignments) && {
      providerAssignments: assignmentsOf(item).map(({ _requestStatus, joinedIds, ...assignment }) => ({
        ...assignment,
        id: generateId(),
      })),
    }),
  }
}

/** Copied categories, of which nobody has heard yet either. */
export const withNothingOrdered = (categories: readonly Category[]): Category[] =>
  categories.map((category) => ({ ...category, items: category.items.map(notYetOrdered) }))
