import { expect, it } from 'vitest'
import { groupLocationsForExport } from './groupLocationsForExport'
import { parseDateTimeRange } from './parseDateTimeRange'

it.each([
  ['2025-05-03 08:00 to 18:30', { date: '2025-05-03', startTime: '08:00', endTime: '18:30' }],
  ['2025-05-03 8–18', { date: '2025-05-03', startTime: '08:00', endTime: '18:00' }],
  ['2025-05-03 8:15', { date: '2025-05-03', startTime: '08:15' }],
  [' 2025-05-03 ', { date: '2025-05-03' }],
  ['2025-02-30', null],
  ['2025-05-03 late', null],
  ['2025-05-03 8 to never', null],
  ['May 3', null],
  ['', null],
])('reads "%s"', (text, expected) => expect(parseDateTimeRange(text)).toEqual(expected))

it('puts sets behind their place, and loses none', () => {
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
