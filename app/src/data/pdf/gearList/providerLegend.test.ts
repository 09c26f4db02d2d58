/*
 * Checks that a rental house with a colour of its own is printed in it while every other provider
 * keeps the colour it had before. Each provider colour is tried, also those that another provider
 * already holds.
 */
import { expect, it } from 'vitest'
import { providerColors } from '@/data/projects'
import type { Category, ProviderAssignment } from '@/types'
import type { PrintContext } from './printContext'
import { printedProviders } from './providerLegend'

const kranich = { id: 'a', type: 'rental', rentalHouseIds: ['kranich'], _sourceLabel: 'Kranich' }
const others = [
  { id: 'b', type: 'owned_user', _displayName: 'Owned' },
  { id: 'c', type: 'rental', rentalHouseIds: ['halde'], _sourceLabel: 'Halde' },
  { id: 'd', type: 'crewmember', crewMemberId: 'ida', _displayName: 'Ida' },
]

/** The colour of each provider's name on paper. */
function printedColors(suppliers: Partial<ProviderAssignment>[]) {
  // Each supplier gets an item to itself, so it is always the first of its item and only the order
  // of the items varies.
  const items = suppliers.map((supplier) => ({ providerAssignments: [supplier] }))
  const context = { project: {}, translate: (_key: string, text = '') => text } as unknown as PrintContext
  const providers = printedProviders([{ items }] as unknown as Category[], context)
  return Object.fromEntries([...providers.values()].map(({ name, color }) => [name, color]))
}

it.each(providerColors)('prints a house in its own colour %s, and all others in theirs', (color) => {
  const painted = { ...kranich, color, isOwnColor: true }
  // Colours are handed out in list order, so the house is tried both before and after all the
  // others.
  for (const place of [0, others.length]) {
    const before = printedColors(others.toSpliced(place, 0, kranich))
    expect(printedColors(others.toSpliced(place, 0, painted))).toEqual({ ...before, Kranich: color })
  }
})
