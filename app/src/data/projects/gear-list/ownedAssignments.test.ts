/*
 * Follows the user's own gear on the rows of a project: how it becomes a supplier, how its owner
 * is named and renamed, and what it costs a day. Where toBe is used, the very same project has to
 * come back when nothing changes, not an equal copy.
 */
import { expect, it } from 'vitest'
import type { GearItem, Project } from '@/types'
import { addProviderAssignment, autoAssignOwnedProvider, gearSetToGearListRows } from './gearRows'
import { ownedGearDayRate, renameOwner, stampBeforeSharing, stampOwnedAssignments } from './ownedAssignments'

const item: GearItem = { id: 'i', name: 'Monitor', quantity: 5, deviceLibraryItemId: 'd' }
const stamp = { ownerUid: 'u', ownerName: 'Ida' }

it('supplies a row from the record with the most units, unless somebody supplies it already', () => {
  // Empty entries are passed over. Record "b" says 9 units but 3 in total, and the total counts,
  // so it doesn't beat "a". The row wants 5 and gets the 3 that "a" has.
  const ownedRows = [null, { id: 'a', quantity: 3 }, { id: 'b', quantity: 9, quantity_total: 3 }]
  const assigned = autoAssignOwnedProvider(item, { ownedRows, ownerStamp: stamp })
  expect(assigned?.providerAssignments).toMatchObject([{ ownedGearItemId: 'a', quantity: 3, ownerUid: 'u' }])
  // The row has a supplier now, so a second call has nothing to give.
  expect(autoAssignOwnedProvider(assigned, { ownedRows })).toBeUndefined()
  // No units, fair condition or maintenance: each alone keeps a record from being assigned without
  // being asked for.
  for (const record of [{ quantity: 0 }, { condition: 'fair' as const }, { status: 'maintenance' }])
    expect(autoAssignOwnedProvider(item, { ownedRows: [{ id: 'a', ...record }] })).toBeUndefined()
})

it('adds a provider behind the others: one for each rental house, own gear by its device', () => {
  let id = 0
  // The ids count on across all calls in this test, so the expected numbers also tell how many
  // assignments were made before.
  const add = (provider: Parameters<typeof addProviderAssignment>[1], ownedGear = [{ id: 'x' }]) =>
    addProviderAssignment(
      item,
      provider,
      () => String(++id),
      () => 'red',
      { ownedGear, ownerStamp: stamp },
    )
  // Each house is put down for all 5 units; the quantity isn't divided among them.
  expect(add({ type: 'rental', rentalHouseIds: ['h1', 'h2'] })).toEqual([
    { id: '1', type: 'rental', quantity: 5, color: 'red', rentalHouseIds: ['h1'] },
    { id: '2', type: 'rental', quantity: 5, color: 'red', rentalHouseIds: ['h2'] },
  ])
  const named = { id: 'n', name: 'monitor' }
  const same = { id: 's', device_library_item_id: 'd' }
  // The lost record is left out although it is the same device. Of the other two, "s" wins by its
  // device over "n", which stands earlier but matches only by name.
  expect(
    add({ type: 'owned' }, [{ ...same, id: 'lost', status: 'lost' } as never, named, same]),
  ).toMatchObject([{ type: 'owned_user', ownedGearItemId: 's', ownerUid: 'u' }])
  // Once the record of the same device is out of service, the one with the same name steps in;
  // without that, no assignment is made.
  const broken = { ...same, condition: 'out-of-service' as const }
  expect(add({ type: 'owned' }, [broken, named])).toMatchObject([{ ownedGearItemId: 'n' }])
  expect(add({ type: 'owned' }, [broken])).toEqual([])
  // The id is 5 because the two owned assignments took 3 and 4, and the call with only broken gear
  // took none.
  expect(add({ type: 'crewmember', crewMemberId: 'm' })).toEqual([
    { id: '5', type: 'crewmember', quantity: 5, color: 'red', crewMemberId: 'm' },
  ])
})

it('turns a gear set into rows, finds it again in the project and stamps its owner once', () => {
  // The set also names "gone", which has no record here, so it gives no row.
  const ownedGear = [{ id: 'g1', label: 'Follow focus' }]
  const set = {
    id: 'set',
    name: 'FIZ kit',
    items: [
      { id: 'g1', owned_gear_id: 'g1', quantity: 2 },
      { id: 'gone', owned_gear_id: 'gone' },
    ],
  }
  const rows = gearSetToGearListRows(set, ownedGear, {
    makeId: () => 'new',
    // Returns the key itself, which lets the expected colour show the key that was asked for.
    colorFor: (key) => key,
    ownedSourceLabel: 'Owned',
  })
  expect(rows).toMatchObject([
    { name: 'Follow focus', quantity: 2, _gearSetId: 'set', providerAssignments: [{ color: 'owned-g1' }] },
  ])
  const project: Project = {
    id: 'p',
    name: '',
    temporaryGear: [],
    categories: [{ id: 'c', name: 'FIZ', items: rows }],
  }
  const ids = new Set(['g1'])
  const stamped = stampOwnedAssignments(project, ids, stamp)
  expect(stamped.categories[0]?.items[0]?.providerAssignments?.[0]).toMatchObject(stamp)
  // An owner who is already named is never replaced, not even by a different stamp for the same
  // records.
  expect(stampOwnedAssignments(stamped, ids, { ...stamp, ownerUid: 'other' })).toBe(stamped)
})

it('names whoever begins to share a project as owner of gear that only says "owned"', () => {
  const row = (id: string, more: object): GearItem => ({
    id,
    name: id,
    quantity: 1,
    providerAssignments: [{ id: 'a', type: 'owned_user', ...more }],
  })
  // One row for each case: own gear without an owner, own gear of somebody else, and a rental,
  // whose type overwrites the default. Only the first may get the stamp.
  const items = [row('Fog machine', {}), row('Lens', { ownerUid: 'other' }), row('Dolly', { type: 'rental' })]
  const day = { id: 'd', name: 'Drone', items: [row('Drone', {})] }
  const project: Project = {
    id: 'p',
    name: '',
    categories: [{ id: 'c', name: 'Camera', items }],
    temporaryGear: [day],
  }
  const named = stampBeforeSharing(project, stamp)
  // Permanent categories come first, then single days, so the last value belongs to the drone.
  const owners = [...named.categories, ...named.temporaryGear].flatMap(({ items }) =>
    items.map(({ providerAssignments }) => providerAssignments?.[0]?.ownerUid),
  )
  expect(owners).toEqual(['u', 'other', undefined, 'u'])
  expect(stampBeforeSharing(named, { ...stamp, ownerUid: 'later' })).toBe(named)

  // Whoever tells their name afterwards is called by it everywhere, whether or not the gear is among their records.
  const isOutdated = (name: string) => name === stamp.ownerName
  const renamed = renameOwner(named, { ...stamp, ownerName: 'Ida Holm' }, isOutdated)
  const names = [...renamed.categories, ...renamed.temporaryGear].flatMap(({ items }) =>
    items.map(({ providerAssignments }) => providerAssignments?.[0]?.ownerName),
  )
  expect(names).toEqual(['Ida Holm', undefined, undefined, 'Ida Holm'])
  // The lens does belong to "other", but it has no owner name, and isOutdated accepts only "Ida".
  // So nothing is renamed.
  expect(renameOwner(named, { ownerUid: 'other', ownerName: 'Ivo' }, isOutdated)).toBe(named)
})

it('knows the day rate of owned and openly shared gear only', () => {
  // The user's own records are empty, so the rate has to come from the shared ones.
  const rate = (type: string, shared = {}) =>
    ownedGearDayRate(
      { id: 'a', type, ownedGearItemId: 'g' },
      [],
      [{ id: 'g', list_price_per_day: 20, ...shared }],
    )
  expect(rate('shared_connected_crew')).toBe(20)
  // A custom rate of 0 is a real price and must not fall back to the list price of 20.
  expect(rate('owned_contact', { use_custom_pricing: true, custom_rental_rate_day: 0 })).toBe(0)
  // A hidden price is unknown rather than 0, so that nobody takes the gear to be free.
  expect(rate('owned_user', { _priceHidden: true })).toBeUndefined()
  expect(rate('rental')).toBeUndefined()
})
