import { isRecord } from '@/shared/utils/plain'
import { mapRecords, rowsOf, withFields } from '@/shared/utils/shape'
import { projectSection } from '../../recordSection'

/** How far the order at a rental house can be, in the usual order. */
export const orderStatuses = [
  'not_sent',
  'waiting_for_quote',
  'quoted',
  'request_submitted',
  'approved',
  'reserved',
  'picked_up',
  'active',
  'returned',
  'completed',
  'cancelled',
] as const
export type OrderStatus = (typeof orderStatuses)[number]

export interface OrderStep {
  id: string
  status: OrderStatus
  /** ISO 8601 */
  at: string
  /** The name of whoever noted it. */
  by?: string
  /** How many steps they knew before it. Older versions don't note that. */
  place?: number
}

/** Every step is a row of its own: two people may note one at the same time, and the later one holds. */
export interface HouseOrder {
  steps: OrderStep[]
}

declare module '@/types/project' {
  interface ProjectSections {
    /** By the id of the rental house. */
    houseOrders?: Readonly<Record<string, HouseOrder>>
  }
}

export const houseOrders = projectSection('houseOrders', {
  read: (stored) =>
    Object.fromEntries(
      Object.entries(isRecord(stored) ? stored : {}).flatMap(([id, order]) =>
        isRecord(order)
          ? [
              [
                id,
                withFields(order as unknown as HouseOrder, {
                  steps: mapRecords<OrderStep>(rowsOf(order.steps), (step) => step),
                }),
              ],
            ]
          : [],
      ),
    ),
})
