import { expect, it } from 'vitest'
import { createEmptyState } from '../createEmptyState'
import { normalizePayload } from '../normalize'

const older = {
  gearSets: [{ id: 's', items: [{ owned_gear_id: 'a' }, { owned_gear_id: 'b' }, { owned_gear_id: 'a' }] }],
  contactMergeMap: [{ from_contact_id: 'a', to_contact_id: 'b' }],
  rentalHouseMergeMap: [{ from_house_id: 'a', to_house_id: 'b' }],
  userRentalHouses: [{ id: 'h', name: 'Kranich', gear_catalogue: ['Dolly', 'Crane'] }],
  ownedGear: [{ id: 'g', created_at: '2024-01-01', components: ['Foot'], wear_log: [{ severity: 'minor' }] }],
  scenes: [{ title: '12A' }],
}

it('gives rows of older data the same ids and times on every device, so that their edits can be merged', () => {
  const read = () => normalizePayload({ ...createEmptyState(), ...(structuredClone(older) as object) })
  const state = read()
  expect(read()).toEqual(state)
  expect(normalizePayload(state)).toBe(state)
  expect(state.gearSets[0]?.items?.map(({ id }) => id)).toEqual(['a', 'b', 'a-2'])
  expect(state.contactMergeMap[0]?.id).toBe('a')
  expect(state.rentalHouseMergeMap[0]?.id).toBe('a')
  expect(state.userRentalHouses[0]?.gear_catalogue).toMatchObject([{ name: 'Dolly' }, { name: 'Crane' }])
  expect(state.ownedGear[0]?.wear_log).toMatchObject([{ date: '2024-01-01' }])
})
