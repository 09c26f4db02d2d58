import { useEffect } from 'react'
import { queryClient, useQuery } from '@/core/query'
import { type AccessoriesOrder, accessoriesOrders } from '@/data/accessories/services/accessoriesOrders'
import { useAuthContext } from '@/shared/contexts/appContexts'
import type { StoreCart } from '../cart/useShoppingCart'

/** How often is asked for an order whose payment is on its way. */
const confirmingInterval = 2000

/** The orders of whoever is signed in. Their goods leave the cart, whether or not somebody comes back to see it. */
export function useOrders({ takeOutOrdered }: StoreCart, awaitedId: string | null) {
  const { user, status } = useAuthContext().auth
  const queryKey = ['accessories-orders', user?.uid]
  const isPaid = queryClient
    .getQueryData<readonly AccessoriesOrder[]>(queryKey)
    ?.some(({ id, status }) => id === awaitedId && status !== 'pending')
  const { data, isLoading, isError } = useQuery({
    queryKey,
    queryFn: accessoriesOrders.getOrders,
    enabled: status === 'signedIn',
    refetchInterval: awaitedId && !isPaid ? confirmingInterval : 0,
  })
  useEffect(() => {
    if (data) takeOutOrdered(data)
  }, [data, takeOutOrdered])
  return { orders: data ?? [], isLoading, isError }
}
