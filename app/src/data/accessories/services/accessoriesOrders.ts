import type { OrderLine } from '@common/accessories/cart'
import { needBackendClient } from '@/data/backendClient'

export type OrderStatus =
  'pending' | 'processing' | 'paid' | 'shipped' | 'delivered' | 'cancelled' | 'refunded'

export interface AccessoriesOrder {
  id: string
  /** What people call it by. */
  number: number
  status: OrderStatus
  items: readonly OrderLine[]
  goods_cents: number
  shipping_cents: number
  total_cents: number
  shipping_country: string
  /** ISO 8601. */
  created_at: string
}

const columns =
  'id, number, status, items, goods_cents, shipping_cents, total_cents, shipping_country, created_at'

/** All orders of whoever is signed in, the latest first. */
async function getOrders(): Promise<readonly AccessoriesOrder[]> {
  const client = await needBackendClient()
  const { data } = await client
    .from('accessories_orders')
    .select(columns)
    .order('number', { ascending: false })
    .throwOnError()
  return data as AccessoriesOrder[]
}

export const accessoriesOrders = { getOrders }
