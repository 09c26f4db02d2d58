import type { OrderLine } from '@common/accessories/cart'
import type { DBSchema } from 'idb'
import { readStoredSession } from '@/data/auth'
import { needBackendClient } from '@/data/backendClient'
import { createDatabase } from '@/shared/services/database'
import { storageNames } from '@/shared/services/storageNames'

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

interface OrdersSchema extends DBSchema {
  /** The orders of each account. */
  orders: { key: string; value: readonly AccessoriesOrder[] }
}

const database = createDatabase<OrdersSchema>(storageNames.databases.accessoriesOrders, 1, (upgraded) => {
  upgraded.createObjectStore('orders')
})

async function fetchOrders(): Promise<readonly AccessoriesOrder[]> {
  const client = await needBackendClient()
  const { data } = await client
    .from('accessories_orders')
    .select(columns)
    .order('number', { ascending: false })
    .throwOnError()
  return data as AccessoriesOrder[]
}

/** All orders of whoever is signed in, the latest first. Without a network they are as they were last seen. */
async function getOrders(): Promise<readonly AccessoriesOrder[]> {
  const account = (await readStoredSession())?.user.id ?? ''
  try {
    const orders = await fetchOrders()
    const keep = async () => void (await (await database.open()).put('orders', orders, account))
    await keep().catch(() => {}) // Orders that couldn't be kept are asked for again the next time.
    return orders
  } catch (error) {
    const kept = await database.open().then((opened) => opened.get('orders', account))
    if (kept) return kept
    throw error
  }
}

export const accessoriesOrders = { getOrders }
