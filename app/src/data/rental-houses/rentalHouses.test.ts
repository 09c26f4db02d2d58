import { describe, expect, it } from 'vitest'
import { migrateDedupeRentalHouses } from '@/data/migrations/dedupeRentalHouses'
import { dedupeRentalHouses } from '@/data/normalizers/dedupeRentalHouses'
import type { RentalHouseMerge } from '@/data/records/rentalHouseMergeMap'
import type { UserRentalHouse } from '@/data/records/userRentalHouses'
import type { AppState, Project, ProviderAssignment } from '@/types'
import { houseDirectory, makeHouseResolver, rentalHouseSimilarity } from './index'

const rowFrom = (...shares: [house: string, quantity: number][]) => ({
  id: 'row',
  name: 'Dolly',
  quantity: 4,
  providerAssignments: shares.map(
    ([house, quantity]): ProviderAssignment => ({
      id: house,
      type: 'rental',
      rentalHouseIds: [house],
      quantity,
    }),
  ),
})
const projectWith = (row: ReturnType<typeof rowFrom>) =>
  ({ id: 'p', name: 'Film', categories: [{ id: 'c', name: 'Grip', items: [row] }] }) as unknown as Project
const sharesIn = (project: Project | undefined) =>
  project?.categories[0]?.items[0]?.providerAssignments?.map((share) => [
    share.rentalHouseIds?.[0],
    share.quantity,
  ])
const mergeOf = (from: string, to: string): RentalHouseMerge => ({
  id: from,
  from_house_id: from,
  to_house_id: to,
})

it.each([
  ['one name within the other', { name: 'Lens Rental Berlin' }, { name: 'Lens Rental' }, 0.8],
  ['half of the words', { name: 'Camera House North' }, { name: 'North Camera Shop' }, 0.5],
  ['one office', { name: 'A', email: 'x@a.example' }, { name: 'a ', email: 'y@a.example' }, 0.65],
  ['a short number', { phone: '12345' }, { phone: '12345' }, 0],
  [
    'two streets of a city',
    { name: 'A', city: 'Köln', address: '1' },
    { name: 'A', city: 'köln', address: '2' },
    0.75,
  ],
  ['one website', { website: 'https://www.a.example/' }, { website: 'a.example' }, 1],
  ['nothing to compare', { name: 'A' }, null, 0],
])('compares houses: %s', (_, one, other, similarity) => {
  expect(rentalHouseSimilarity(one, other)).toBeCloseTo(similarity)
})

describe('equal houses', () => {
  const dedupe = (houses: UserRentalHouse[], projects: Project[] = [], merges: RentalHouseMerge[] = []) =>
    dedupeRentalHouses(houses, merges, { projects }, { reason: 'test' })

  it('go into the one of which more is known, on all devices alike, with what they supply', () => {
    const houses: UserRentalHouse[] = [
      { id: 'b', name: 'Kranich', phone: '030 1', favorite: true },
      { id: 'a', name: ' kranich', city: 'Berlin', email: 'x@k.example' },
    ]
    const project = {
      ...projectWith(rowFrom(['b', 1], ['a', 2])),
      budget: { rental_b: 100, rental_a: 20 },
      providerPickupAppointments: { b: { pickupAt: '2026-03-01' } },
    } as Project
    const { userRentalHouses, rentalHouseMergeMap, projects } = dedupe(houses, [project])
    expect(userRentalHouses).toMatchObject([{ id: 'a', city: 'Berlin', phone: '030 1', favorite: true }])
    expect(rentalHouseMergeMap).toMatchObject([{ from_house_id: 'b', to_house_id: 'a', reason: 'test' }])
    expect(sharesIn(projects[0])).toEqual([['a', 3]])
    expect(projects[0]).toMatchObject({
      budget: { rental_a: 120 },
      providerPickupAppointments: { a: { pickupAt: '2026-03-01' } },
    })
    expect(dedupe(houses.toReversed()).userRentalHouses).toEqual(userRentalHouses)
    const again = dedupe([...userRentalHouses], [...projects], [...rentalHouseMergeMap])
    expect(again.userRentalHouses).toEqual(userRentalHouses)
    expect(again.projects[0]).toBe(projects[0])
  })

  it('are no branches in two cities, and nobody guesses to which a third one belongs', () => {
    const houses: UserRentalHouse[] = [
      { id: 'a', name: 'Kranich', city: 'Berlin' },
      { id: 'b', name: 'Kranich', city: 'Köln' },
      { id: 'c', name: 'Kranich' },
    ]
    expect(dedupe(houses).userRentalHouses).toBe(houses)
  })

  it('are found also by a device that has not heard of the merge, or merged the other way round', () => {
    const late = projectWith(rowFrom(['old', 1]))
    const there: UserRentalHouse[] = [{ id: 'new', name: 'Kranich' }]
    expect(sharesIn(dedupe(there, [late], [mergeOf('old', 'new')]).projects[0])).toEqual([['new', 1]])
    const resolve = makeHouseResolver(
      [mergeOf('x', 'b'), mergeOf('b', 'a'), mergeOf('a', 'b')],
      (id) => id === 'a' || id === 'b',
    )
    expect(['x', 'a', 'unknown'].map(resolve)).toEqual(['a', 'a', 'unknown'])
  })

  it('of older data are joined once, and a state without any only gets the version', () => {
    expect(migrateDedupeRentalHouses(null)).toEqual({ version: 252 })
    const houses = [{ id: 'a', name: 'Kranich' }, { id: 'b', name: 'Kranich' }, 'damaged']
    const state = {
      userRentalHouses: houses,
      projects: [projectWith(rowFrom(['b', 1]))],
    } as unknown as AppState
    const migrated = migrateDedupeRentalHouses(state)
    expect(migrated).toMatchObject({ version: 252, userRentalHouses: [{ id: 'a' }] })
    expect(sharesIn(migrated.projects?.[0])).toEqual([['a', 1]])
  })
})

it('names each house of the directory once', () => {
  expect(new Set(houseDirectory.map(({ id }) => id)).size).toBe(houseDirectory.length)
})
