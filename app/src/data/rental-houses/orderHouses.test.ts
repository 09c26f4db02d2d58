import { expect, it } from 'vitest'
import type { Project } from '@/types'
import { orderHouses } from './orderHouses'

it('offers starred rental houses, then those of the latest projects, then the others', () => {
  const houses = [
    { id: 'a', name: 'Amsel' },
    { id: 'k', name: 'Kranich' },
    { id: 'h', name: 'Halde' },
    { id: 'n', name: 'Nordlicht', favorite: true },
    { id: 'e', name: 'Elster', favorite: true },
  ]
  const projectWith = (house: string, lastEdited: string) =>
    ({
      id: house,
      lastEdited,
      categories: [
        { items: [{ providerAssignments: [{ id: 'p', type: 'rental', rentalHouseIds: [house] }] }] },
      ],
      temporaryGear: [],
    }) as unknown as Project
  const projects = [
    projectWith('k', '2026-03-01'),
    projectWith('n', '2026-04-01'),
    projectWith('h', '2026-05-01'),
  ]
  expect(orderHouses(houses, projects).map(({ id }) => id)).toEqual(['e', 'n', 'h', 'k', 'a'])
})
