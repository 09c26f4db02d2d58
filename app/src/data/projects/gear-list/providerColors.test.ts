/*
 * Checks how providers get their colours and keep them. `projectProviderColors` is fed small
 * projects whose assignments remember a colour, remember none or carry a chosen one. The last test
 * first lets `withHouseColors` write the choices of the houses into the assignments, then reads
 * them back for screen and paper.
 */
import { expect, it } from 'vitest'
import { providerColor } from '@/data/pdf/providerCells'
import type { Category, Project, ProviderAssignment } from '@/types'
import { withHouseColors } from './houseColors'
import { projectProviderColors } from './providerColors'
import { colorForKey, providerColors } from './providerPalette'

const house = (id: string, color?: string) => ({ id: `a-${id}`, type: 'rental', rentalHouseIds: [id], color })
const own = (ownerUid?: string) => ({ id: 'own', type: 'owned_user', ownerUid })

/**
 * Puts each assignment on a row of its own and returns the colours by `providerIdentity`. The keys
 * keep the order of the map, with 'own' in front, which `slice(1)` below relies on.
 */
const colorsOf = (assignments: Partial<ProviderAssignment>[], uid: string | null = 'me') => {
  const items = assignments.map((assignment, index) => ({
    id: `${index}`,
    name: 'Cable',
    quantity: 1,
    providerAssignments: [assignment],
  }))
  const categories = [{ id: 'c', name: 'Cables', items }] as unknown as Category[]
  return Object.fromEntries(projectProviderColors({ categories }, uid))
}

it('gives every provider of a project a colour of its own, and lets it keep that', () => {
  const houses = Array.from({ length: 10 }, (_, index) => house(`h${index}`))
  const all = colorsOf([...houses, own(), own('me'), own('colleague')])
  expect(all.own).toBe(providerColors[0])
  // `own()` and `own('me')` are one provider, so 1 + 10 houses + 1 colleague = 12, exactly as many
  // as the palette has.
  expect(new Set(Object.values(all)).size).toBe(12)
  // Assignments remember their colour, so it outlives those that stood before them.
  const kept = all['rental:h4']
  // 'new' stands first but remembers nothing. Remembered colours are handed out before free ones,
  // so it can't take that of 'h4'.
  expect(colorsOf([house('new'), house('h4', kept)])['rental:h4']).toBe(kept)
  // Two that remember the same one are told apart all the same.
  const [first, second] = Object.values(colorsOf([house('a', kept), house('b', kept)])).slice(1)
  // 'a' comes first and keeps the colour; 'b' finds it taken and gets the first free one.
  expect(first).not.toBe(second)
})

it('leaves the colour of a house whose assignments remember none, when another house gets its own', () => {
  const before = colorsOf([house('a'), house('b')])
  // 'a' still occupies the colour it would have had without a choice. If that became free, 'b'
  // would move up and change.
  const after = colorsOf([{ ...house('a', providerColors[6]), isOwnColor: true }, house('b')])
  expect(after).toEqual({ ...before, 'rental:a': providerColors[6] })
})

it('paints a rental house as its owner chose, and leaves all others as they are', () => {
  const project = {
    id: 'p',
    name: '',
    categories: [
      {
        id: 'c',
        name: 'Cables',
        items: [house('a', providerColors[3]), house('b', providerColors[4])].map((assignment) => ({
          id: assignment.id,
          name: 'Cable',
          quantity: 1,
          providerAssignments: [assignment],
        })),
      },
    ],
    temporaryGear: [],
  } as Project
  const houses = new Map([
    ['a', { color: providerColors[4] }],
    ['b', {}],
  ])
  // Both houses end with `providerColors[4]`: 'a' by choice, 'b' because its assignment remembers
  // it. A chosen colour may be shared.
  const painted = withHouseColors(project, houses)
  expect(Object.fromEntries(projectProviderColors(painted, 'colleague'))).toMatchObject({
    'rental:a': providerColors[4],
    'rental:b': providerColors[4],
  })
  // With nothing to change, the same project object must come back.
  expect(withHouseColors(painted, houses)).toBe(painted)
  const suppliersOf = ({ categories }: Project) =>
    categories.flatMap(({ items }) => items.flatMap(({ providerAssignments = [] }) => providerAssignments))
  // On paper only the chosen colour shows; 'b' gets the one for its type, whatever it remembers.
  expect(suppliersOf(painted).map(providerColor)).toEqual([providerColors[4], colorForKey('rental')])
  // A colour of null takes the choice back, and the flag goes with it.
  const plain = withHouseColors(painted, new Map([['a', { color: null }]]))
  expect(suppliersOf(plain)[0]).not.toHaveProperty('isOwnColor')
})
