import { expect, it } from 'vitest'
import type { GearRequest } from '@/data/gear-requests'
import { answeredLinesOf, netTotalOf } from './requestLines'

it.each([
  ['confirmed', 300],
  ['cancelled', 0],
])('counts what comes of a request that is %s', (status, total) => {
  const item = (id: string, item_status: string) => ({ id, item_status, quantity: 1, total_price: 300 })
  const gear_request_items = [item('cam', 'accepted'), item('lens', 'declined')]
  expect(netTotalOf(answeredLinesOf({ status, gear_request_items } as unknown as GearRequest))).toBe(total)
})
