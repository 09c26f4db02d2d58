import { expect, it } from 'vitest'
import type { OwnEntry } from '@/data/calendar'
import { layoutHours } from './layoutHours'

const event = (name: string, startTime: number, endTime: number, last = 0): OwnEntry => ({
  source: 'event',
  type: 'event',
  id: name,
  recordId: name,
  projectId: '',
  name,
  color: '',
  first: 0,
  last,
  startTime,
  endTime,
})

it('puts what happens at the same time side by side, and lets a night go on', () => {
  const day = [
    event('long', 540, 720),
    event('short', 600, 660),
    event('next', 660, 700),
    event('late', 1320, 120, 1),
  ]
  expect(
    layoutHours(day, 0).map(({ entry, from, to, column, columns }) => [
      entry.name,
      from,
      to,
      column,
      columns,
    ]),
  ).toEqual([
    ['long', 540, 720, 0, 2],
    ['short', 600, 660, 1, 2],
    ['next', 660, 700, 1, 2],
    ['late', 1320, 1440, 0, 1],
  ])
  expect(layoutHours(day, 1).map(({ from, to }) => [from, to])).toEqual([[0, 120]])
})
