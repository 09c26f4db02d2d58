/*
 * Checks the order and the tags of exported places, with sets given before their master and one
 * set hanging below another.
 */
import { expect, it } from 'vitest'
import { groupLocationsForExport } from './groupLocationsForExport'

it('puts sets behind their place, and loses none', () => {
  // 'corner' names a set as its parent, not a master, so it has to come out as a standalone
  // instead of getting lost.
  const all = [
    { id: 'set', parentId: 'house' },
    { id: 'dike' },
    { id: 'house' },
    { id: 'corner', parentId: 'set' },
  ]
  const names = (mode: 'single' | 'all', id?: string) =>
    groupLocationsForExport(mode, id, all).map(({ kind, location }) => `${kind} ${location.id}`)
  expect(names('all')).toEqual(['master house', 'set set', 'standalone dike', 'standalone corner'])
  expect(names('single', 'house')).toEqual(['master house', 'set set'])
  expect(names('single', 'set')).toEqual(['standalone set'])
  expect(names('single', 'gone')).toEqual([])
})
