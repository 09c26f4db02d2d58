import { expect, it } from 'vitest'
import type { Project } from '@/types'
import { movedShootingDays, withMovedDays } from './moveShootingDays'

type Periods = [start: number, end: number, id?: string][]

const march = (day: number) => `2026-03-${String(day).padStart(2, '0')}`
const project = (periods: Periods, more: Partial<Project> = {}) =>
  ({
    id: 'p',
    shootSchedule: {
      shootingPeriods: periods.map(([start, end, id]) => ({ start: march(start), end: march(end), id })),
    },
    ...more,
  }) as unknown as Project

// 2 March is a Monday. Each row: the new number of each old day, the last one without a date.
it.each<[string, Periods, Periods, number[], Partial<Project>?]>([
  [
    'a day past two others',
    [
      [2, 2, 'a'],
      [3, 3, 'b'],
      [4, 4, 'c'],
    ],
    [
      [6, 6, 'a'],
      [3, 3, 'b'],
      [4, 4, 'c'],
    ],
    [3, 1, 2, 4],
  ],
  [
    'the same without ids',
    [
      [2, 2],
      [3, 3],
      [4, 4],
    ],
    [
      [6, 6],
      [3, 3],
      [4, 4],
    ],
    [3, 1, 2, 4],
  ],
  [
    'a week that is longer now',
    [
      [2, 3, 'a'],
      [9, 10, 'b'],
    ],
    [
      [2, 4, 'a'],
      [9, 10, 'b'],
    ],
    [1, 2, 4, 5, 3],
  ],
  [
    'a day that is gone, and one that waits',
    [
      [2, 2, 'a'],
      [3, 3, 'b'],
    ],
    [[3, 3, 'b']],
    [2, 1, 3],
  ],
  [
    'a row without ids that is gone',
    [
      [2, 2],
      [3, 3],
    ],
    [[3, 3]],
    [2, 1, 3],
  ],
  [
    'a new day before all others',
    [[3, 3, 'b']],
    [
      [3, 3, 'b'],
      [2, 2, 'n'],
    ],
    [2, 1],
  ],
  [
    'a whole shoot, over a weekend',
    [
      [5, 6, 'a'],
      [10, 10, 'b'],
    ],
    [
      [6, 9, 'a'],
      [10, 10, 'b'],
    ],
    [1, 2, 3, 4],
    { excludeWeekendsFromCalendar: true },
  ],
])('takes along what belongs to %s', (_, before, after, expected, more) => {
  const moved = movedShootingDays(project(before, more), project(after, more))
  expect(expected.map((_day, index) => moved?.numberOf(index + 1))).toEqual(expected)
})

it('moves call times and call sheets with their day, and nothing where all days stay', () => {
  const start = project(
    [
      [2, 2, 'a'],
      [3, 3, 'b'],
      [4, 4, 'c'],
    ],
    {
      settings: { dayCallTimes: { 1: '07:00', 2: '09:00' } },
      callSheets: [
        { id: 'a', date: march(2) },
        { id: 'b', date: march(3) },
        { id: 'free', date: march(22) },
      ],
    },
  )
  const change = (before: Project, ...periods: Periods): Project => {
    const after = { ...before, shootSchedule: project(periods).shootSchedule }
    const moved = movedShootingDays(before, after)
    return moved ? withMovedDays(after, moved) : after
  }
  const facts = ({ settings, callSheets }: Project) => [
    settings?.dayCallTimes,
    callSheets?.map(({ date }) => Number(date?.slice(-2))),
  ]
  const later = change(start, [6, 6, 'a'], [3, 3, 'b'], [4, 4, 'c'])
  expect(facts(later)).toEqual([{ 1: '09:00', 3: '07:00' }, [6, 3, 22]])
  // Two days change places, each by itself: the first one waits while its new date is taken.
  const onTop = change(start, [3, 3, 'a'], [3, 3, 'b'], [4, 4, 'c'])
  expect(facts(onTop)).toEqual([{ 1: '09:00', 3: '07:00' }, [2, 3, 22]])
  const swapped = change(onTop, [3, 3, 'a'], [2, 2, 'b'], [4, 4, 'c'])
  expect(facts(swapped)).toEqual([{ 1: '09:00', 2: '07:00' }, [3, 2, 22]])
  expect(movedShootingDays(start, { ...start, name: 'x' })).toBeNull()
  expect(
    movedShootingDays(
      start,
      project([
        [2, 2, 'a'],
        [3, 3, 'b'],
        [4, 4, 'c'],
      ]),
    ),
  ).toBeNull()
})
