import { assignmentsOf, isCanceled, isSplit } from '@/data/projects'
import type { OrderStatus } from '@/data/records/project-sections/houseOrders'
import type { GearItem, Project } from '@/types'
import { statusOfOrder } from './houseOrders'

const agreed: readonly OrderStatus[] = [
  'approved',
  'reserved',
  'picked_up',
  'active',
  'returned',
  'completed',
]

/**
 * Whether a row can be approved once this rental house has agreed. Where two houses bring a part each, it waits for both: a
 * row has one status for all of its units.
 */
export function isApprovedBy(
  houseId: string,
  item: GearItem,
  { houseOrders = {} }: Pick<Project, 'houseOrders'>,
): boolean {
  if (item.status === 'approved' || isCanceled(item)) return false
  const houses = assignmentsOf(item).flatMap(({ type, rentalHouseIds }) =>
    type === 'rental' ? (rentalHouseIds?.[0] ?? []) : [],
  )
  const hasAgreed = (id: string) => id === houseId || agreed.includes(statusOfOrder(houseOrders[id]))
  return houses.includes(houseId) && (!isSplit(item) || houses.every(hasAgreed))
}
