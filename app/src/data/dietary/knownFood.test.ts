/*
 * Checks the two dietary steps in the order they depend on: known food is filled in first, then
 * whoever is still without it is listed.
 */
import { expect, it } from 'vitest'
import { addressBookOf } from '@/data/contacts'
import type { CrewMember } from '@/types'
import { foodToAskFor, withKnownFood } from '.'

it('knows what people eat by their contact, also where a colleague has added them, and whom to ask', () => {
  const contacts = addressBookOf([
    { id: 'ida', name: 'Ida Falk', dietary: { allergies: ['egg'] } },
    { id: 'bo', name: 'Bo Lind', dietary: { diets: ['vegan'] } },
  ])
  const crew: CrewMember[] = [
    { id: '1', name: 'Ida Falk' },
    { id: '2', name: 'Bo Lind', contactId: 'of a colleague' },
    { id: '3', name: 'Cem', contactId: 'of a colleague too' },
    { id: '4', name: 'Dana' },
  ]
  const known = withKnownFood(crew, contacts)
  expect(known.map(({ dietary }) => [...(dietary?.diets ?? []), ...(dietary?.allergies ?? [])])).toEqual([
    ['egg'],
    ['vegan'],
    [],
    [],
  ])
  // Bo's contact id is unknown here too, but his diet has been filled in by now. Ida and Dana have
  // no contact id, which leaves Cem.
  expect(foodToAskFor(known, contacts).map(({ name }) => name)).toEqual(['Cem'])
})
