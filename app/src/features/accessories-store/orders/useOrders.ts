import { useEffect } from 'react'
import { queryClient, useQuery } from '@/core/query'
import { type AccessoriesOrder, accessoriesOrders } from '@/data/accessories/services/accessoriesOrders'
import { useAuthContext } from '@/shared/contexts/appContexts'
import type { StoreCart } from '../cart/useShoppingCart'

/** How often is asked for an order: while the provider confirms it, and while a bank takes its time. */
const confirmingInterval = 2000
const bankInterval = 60_000

/** The orders of whoever is signed in. Their goods leave the cart, whether or not somebody comes back to see it. */
export function useOrders({ takeOutOrdered }: StoreCart, awaitedId: string | null) {
  const { user, status } = useAuthContext().auth
  const queryKey = ['accessories-orders', user?.uid]
  const awaited = queryClient
    .getQueryData<readonly AccessoriesOrder[]>(queryKey)
    ?.find(({ id }) => id === awaitedId)
  const interval = awaited ? bankInterval : confirmingInterval
  const { data, isLoading, isError } = useQuery({
    queryKey,
    queryFn: accessoriesOrders.getOrders,
    enabled: status === 'signedIn',
    refetchInterval: awaitedId && (awaited?.status ?? 'pending') === 'pending' ? interval : 0,
  })
  useEffect(() => {
    if (data) takeOutOrdered(data)
  }, [data, takeOutOrdered])
  return { orders: data ?? [], isLoading, isError }
}
