import { expect, it } from 'vitest'
import { matchLineItemsToOwnedGear } from './matchLineItems'

const devices = [
  { id: 'alpha', name: 'Kestrel Alpha', aliases: ['KA-1 Body'] },
  { id: 'other', name: 'KA 1' },
] as Parameters<typeof matchLineItemsToOwnedGear>[2]
const gear = [
  { id: 'lost', status: 'lost', device_library_item_id: 'alpha' },
  { id: 'named', label: 'ka-1 body' },
  { id: 'a', device_library_item_id: 'alpha' },
  { id: 'b', device_library_item_id: 'alpha' },
]

it.each([
  ['KA-1 BODY', 'a', 'device', 2],
  ['KA 1', null, null, 0],
  ['  ', null, null, 0],
])('finds own gear for “%s” on a receipt', (name, matchedOwnedGearId, matchedBy, candidateCount) => {
  expect(matchLineItemsToOwnedGear([{ name }], gear, devices)).toMatchObject([
    { index: 0, matchedOwnedGearId, matchedBy, candidateCount },
  ])
})

it('goes by the name that the owner gave where no device is known', () => {
  expect(matchLineItemsToOwnedGear([{ name: 'KA-1 Body' }], gear, [])).toMatchObject([
    { matchedOwnedGearId: 'named', matchedBy: 'name' },
  ])
})
