/*
 * Checks which rows count as wanted and which as coming once rows are canceled or shares refused.
 */
import { expect, it } from 'vitest'
import type { GearItem } from '@/types'
import { comingItems, wantedItems } from './comingItems'

it('leaves out what was canceled, and the units that a connection has declined', () => {
  const lent = (id: string, quantity: number, _requestStatus = 'confirmed') =>
    ({ id, type: 'shared_connected_crew', quantity, _requestStatus }) as const
  // Each row asks for 6 units unless its fields say otherwise.
  const row = (id: string, fields: Partial<GearItem>) =>
    ({ id, name: id, quantity: 6, ...fields }) as GearItem
  const items = [
    row('canceled', { status: 'canceled' }),
    row('declined', { providerAssignments: [lent('a', 6, 'declined')] }),
    row('partly', { providerAssignments: [lent('b', 4, 'expired'), lent('c', 2)] }),
    row('agreed', { providerAssignments: [lent('d', 6)] }),
  ]
  // "partly" loses the 4 expired units of 6 and keeps 2; "declined" loses all 6, and a row with
  // nothing left is dropped.
  expect(comingItems([{ items }]).map(({ id, quantity }) => [id, quantity])).toEqual([
    ['partly', 2],
    ['agreed', 6],
  ])
  // A refusal does not end the wish: only the canceled row is missing here.
  expect(wantedItems([{ items }])).toHaveLength(3)
})
