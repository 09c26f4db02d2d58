import { expect, it } from 'vitest'
import { planSet } from '@/data/projects'
import { readSharedGear } from '.'

it('puts gear of a connection onto a list under its owner’s name, with a price only where one is shown', () => {
  const lens = { id: 'lens', name: 'Velden 50', category: 'lenses', quantity: 2, note: '', components: [] }
  const member = { id: 'lens', name: 'Velden 50', quantity: 1, deviceLibraryItemId: null }
  const set = { id: 'set:gs_1', name: 'S primes', category: 'lenses', quantity: 1, subItems: [member] }
  const catalogue = {
    id: 'shared:ida:self',
    ownerUid: 'ida',
    ownerName: 'Ida',
    houseId: 'self',
    name: 'Ida',
    company: {},
    items: [lens],
    categoryOrder: [],
    isSharedWithMe: true as const,
    readOnly: true as const,
    sets: [{ ...set, type: 'set' as const, deviceLibraryItemId: null }],
  }
  const rowOf = (prices: Record<string, { day: number }> | null) => {
    const { items, sets } = readSharedGear([{ ...catalogue, prices } as never])
    const options = { makeId: () => 'x', colorFor: () => '', ownedSourceLabel: 'Owned', categories: [] }
    return sets.flatMap((shared) => planSet(shared, { ownedGear: items, ...options }))[0]?.row
  }
  expect(rowOf({ 'set:gs_1': { day: 80 } })).toMatchObject({
    _gearSetId: 'shared:ida:gs_1',
    _gearSetPricePerDay: 80,
    providerAssignments: [{ type: 'shared_connected_crew', ownedGearItemId: 'lens', _sharedFromName: 'Ida' }],
  })
  expect(rowOf(null)?._gearSetPricePerDay).toBeNull()
})
