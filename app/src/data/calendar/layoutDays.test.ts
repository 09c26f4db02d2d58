import { dayNumber } from '@common/wallTime'
import { expect, it } from 'vitest'
import { guessEvent, layoutDays, type OwnEntry } from '.'

const monday = dayNumber('2026-02-02')
const entry = (name: string, from: number, to: number, days?: number[]): OwnEntry => ({
  source: 'event',
  type: 'event',
  id: name,
  recordId: name,
  projectId: '',
  name,
  color: '',
  first: monday + from,
  last: monday + to,
  days: days?.map((day) => monday + day),
})

it('lays out a week in as few lanes as it needs, and breaks bars where days are left out', () => {
  const entries = [
    entry('long', -3, 9, [-3, 0, 1, 2, 3, 4, 7]),
    entry('end', 4, 5),
    entry('start', 0, 1),
    entry('next', 7, 7),
  ]
  const { bars, lanes, hidden } = layoutDays(entries, monday)
  expect(bars.map(({ entry, from, to, lane }) => [entry.name, from, to, lane])).toEqual([
    ['long', 0, 4, 0],
    ['start', 0, 1, 1],
    ['end', 4, 5, 1],
  ])
  expect(lanes).toBe(2)
  expect(hidden.some(Boolean)).toBe(false)
  expect(layoutDays(entries, monday, 7, 1).hidden).toEqual([1, 1, 0, 0, 1, 1, 0])
})

it('shows what begins together by name, as people count', () => {
  const lenses = ['Lens 10', 'Lens 2', 'Lens 1'].map((name) => entry(name, 0, 0))
  expect(layoutDays(lenses, monday).bars.map((bar) => bar.entry.name)).toEqual([
    'Lens 1',
    'Lens 2',
    'Lens 10',
  ])
})

it.each([
  ['Prep Volta', 'prep', 'volta'],
  ['dreh grün', 'shooting', 'gruen'],
  ['Rückgabe Volta Lasten', 'return', 'volta'],
  ['Prep', undefined, undefined],
  ['Drehbuch Volta', undefined, undefined],
  ['Drehfrei Volta', undefined, undefined],
  ['Nachdreh Volta', 'shooting', 'volta'],
  ['Nachtdreh Volta', 'shooting', 'volta'],
  ['Lunch with Volta', undefined, undefined],
  ['Prep Film', undefined, undefined], // two are called so
])('reads %j as %s of %s', (text, type, projectId) => {
  const projects = [
    { id: 'volta', name: 'Volta Lastenrad, Film' },
    { id: 'gruen', name: 'Grünspan, Film' },
  ]
  expect(guessEvent(text, projects) ?? {}).toEqual(type ? { type, projectId } : {})
})
