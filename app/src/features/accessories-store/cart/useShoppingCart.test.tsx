import { act, renderHook } from '@testing-library/react'
import { expect, it } from 'vitest'
import { getSingle } from '@/core/records'
import { shoppingCart } from '@/data/records/shoppingCart'
import { validateDataWithReason } from '@/data/sync/validation'
import { useShoppingCart } from './useShoppingCart'

it('leaves a cart that other devices can read, also where nothing was ever put in', () => {
  const { result } = renderHook(useShoppingCart)
  act(() => result.current.takeOutOrdered([{ number: 1, status: 'delivered', items: [] } as never]))
  const cart = getSingle(shoppingCart)
  expect(cart?.takenOrders).toEqual({ 1: true })
  expect(validateDataWithReason('shoppingCart', cart)).toEqual({ valid: true, reason: null })
})
