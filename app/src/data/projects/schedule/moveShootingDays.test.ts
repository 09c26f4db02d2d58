/*
 * Changes the shooting periods of small projects and checks which new number each old day gets,
 * and that call times, call sheets and their texts go along. `movedShootingDays` compares the
 * project before and after and gives null where nothing has moved; `withMovedDays` applies its
 * result to the later version. Several tests feed the outcome of one change into the next, since a
 * day that loses its date for a while must be found again.
 */
import { expect, it } from 'vitest'
import type { CallSheetSnapshot } from '@/data/records/project-sections/callSheets'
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
    'the main unit, which stays when the second one moves its single day',
    [
      [2, 6, 'main'],
      [4, 4, 'second'],
    ],
    [
      [2, 6, 'main'],
      [10, 10, 'second'],
    ],
    [1, 2, 3, 4, 5],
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
  [
    'a rainy day in the middle of a week',
    [[2, 6, 'a']],
    [
      [2, 3, 'a'],
      [5, 6, 'b'],
      [10, 10, 'c'],
    ],
    [1, 2, 5, 3, 4],
  ],
])('takes along what belongs to %s', (_, before, after, expected, more) => {
  // In the longer week 4 March becomes day 3, so old days 3 and 4 become 4 and 5, and what waited
  // as 5 gets the new day 3. Over the weekend, the moved period covers 6 and 9 March, as 7 and 8
  // don't count.
  const moved = movedShootingDays(project(before, more), project(after, more))
  // A null result would give undefined here, so the main unit's row also shows that a new date
  // gives a result though 1 to 5 stay.
  expect(expected.map((_day, index) => moved?.numberOf(index + 1))).toEqual(expected)
})

// The period that somebody typed first has no id.
it.each(['a', undefined])(
  'moves call times and call sheets with their day, and nothing where all stay: %s',
  (a) => {
    // Days 1 and 2 have a time and a sheet each. Nobody shoots on 22 March, so the free sheet has
    // to stay there throughout.
    const start = project(
      [
        [2, 2, a],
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
    // The dates are now 3, 4 and 6: 'b' is day 1 with its '09:00', and the first period is day 3
    // with '07:00'.
    const later = change(start, [6, 6, a], [3, 3, 'b'], [4, 4, 'c'])
    expect(facts(later)).toEqual([{ 1: '09:00', 3: '07:00' }, [6, 3, 22]])
    // Two days change places, each by itself: the first one waits while its new date is taken.
    const onTop = change(start, [3, 3, a], [3, 3, 'b'], [4, 4, 'c'])
    // Only two dates are left, so the first period's day waits as number 3, and its sheet keeps 2
    // March.
    expect(facts(onTop)).toEqual([{ 1: '09:00', 3: '07:00' }, [2, 3, 22]])
    // Once 'b' has left for 2 March, the waiting day gets 3 March as number 2, and its sheet
    // follows.
    const swapped = change(onTop, [3, 3, a], [2, 2, 'b'], [4, 4, 'c'])
    expect(facts(swapped)).toEqual([{ 1: '09:00', 2: '07:00' }, [3, 2, 22]])
    // One that only came by, as while a date is typed, leaves everything to the day that was there.
    expect(facts(change(onTop, [2, 2, a], [3, 3, 'b'], [4, 4, 'c']))).toEqual(facts(start))
    // The new period touches 2 March on its way to 20 March and must take nothing from the day
    // that was there.
    const typed = change(start, [2, 2, a], [3, 3, 'b'], [4, 4, 'c'], [2, 2, 'new'])
    expect(facts(change(typed, [2, 2, a], [3, 3, 'b'], [4, 4, 'c'], [20, 20, 'new']))).toEqual(facts(start))
    // All move on by a day, the first one first.
    const second = change(onTop, [3, 3, a], [4, 4, 'b'], [4, 4, 'c'])
    // With 'c' on 5 March, 'b' has 4 March to itself, and the times are back under their first
    // numbers.
    const last = change(second, [3, 3, a], [4, 4, 'b'], [5, 5, 'c'])
    expect(facts(last)).toEqual([{ 1: '07:00', 2: '09:00' }, [3, 4, 22]])
    expect(movedShootingDays(start, { ...start, name: 'x' })).toBeNull()
    // A rebuilt schedule with the same days is no move either: its contents count, not the object.
    expect(
      movedShootingDays(
        start,
        project([
          [2, 2, a],
          [3, 3, 'b'],
          [4, 4, 'c'],
        ]),
      ),
    ).toBeNull()
  },
)

it.each<[string, Periods[]]>([
  [
    'the rest of the week first',
    [
      [[5, 6, 'b']],
      [
        [5, 6, 'b'],
        [10, 10, 'c'],
      ],
    ],
  ],
  [
    'its new date first',
    [
      [[10, 10, 'c']],
      [
        [10, 10, 'c'],
        [5, 6, 'b'],
      ],
    ],
  ],
])('takes one day out of a week in several steps and leaves the others on their dates: %s', (_, steps) => {
  const callSheets = [2, 3, 4, 5, 6].map((day) => {
    const title = `Dispo ${day - 1}`
    // A title that equals `_numbered` follows the new number; 'Wrap' differs from it and has to
    // stay.
    return { id: `${day}`, date: march(day), title: day === 6 ? 'Wrap' : title, _numbered: title }
  })
  let shoot = project([[2, 6, 'a']], { callSheets })
  // The empty first step cuts the week to 2 and 3 March, so three days wait before new periods
  // come.
  for (const added of [[], ...steps]) {
    const { shootSchedule } = project([[2, 3, 'a'], ...added])
    const after = { ...shoot, shootSchedule: { ...shoot.shootSchedule, ...shootSchedule } } as Project
    const moved = movedShootingDays(shoot, after)
    shoot = moved ? withMovedDays(after, moved) : after
  }
  // 5 and 6 March go back to their own days, now 3 and 4. That leaves 10 March for the sheet of 4
  // March, which becomes 'Dispo 5', in either order of steps.
  expect(shoot.callSheets?.map(({ date, title }) => [Number(date?.slice(-2)), title])).toEqual([
    [2, 'Dispo 1'],
    [3, 'Dispo 2'],
    [10, 'Dispo 5'],
    [5, 'Dispo 3'],
    [6, 'Wrap'],
  ])
})

it('keeps what a sheet for several days says of each with that day, also where two change places', () => {
  const written = (callTime: string) => ({ callTime }) as CallSheetSnapshot
  // `snapshot` belongs to the first selected day and `daySnapshots` to later ones, so texts must
  // change places when the order of days does.
  const start = project(
    [
      [2, 2, 'a'],
      [3, 3, 'b'],
    ],
    {
      callSheets: [
        {
          id: 's',
          isMultiDay: true,
          date: march(2),
          selectedDates: [march(2), march(3)],
          snapshot: written('07:00'),
          daySnapshots: { [march(3)]: written('19:00') },
        },
        { id: 'names one', isMultiDay: true, date: march(2), snapshot: written('06:00') },
        // One of an older version, and one with a day on which nobody shoots.
        {
          id: 'old',
          isMultiDay: true,
          selectedDates: [march(2), march(3)].map((day) => `${day}T00:00`),
          snapshot: written('05:00'),
        },
        {
          id: 'build',
          isMultiDay: true,
          selectedDates: [march(2), march(5)],
          snapshot: written('08:00'),
          daySnapshots: { [march(5)]: written('12:00') },
        },
      ],
    },
  )
  const move = (before: Project, a: number, b: number): Project => {
    const after = {
      ...before,
      shootSchedule: project([
        [a, a, 'a'],
        [b, b, 'b'],
      ]).shootSchedule,
    }
    const moved = movedShootingDays(before, after)
    return moved ? withMovedDays(after, moved) : after
  }
  // 'a' goes to 5 March and 'b' to 4 March, so the '19:00' of 'b' comes first. The old sheet's
  // single text belongs to 'a' and moves under 5 March. In 'build', 'a' lands on a date that was
  // selected already: one date is left, with the '08:00' of 'a'.
  expect(move(start, 5, 4).callSheets).toMatchObject([
    {
      date: march(4),
      selectedDates: [march(4), march(5)],
      snapshot: written('19:00'),
      daySnapshots: { [march(5)]: written('07:00') },
    },
    { date: march(5), snapshot: written('06:00') },
    { selectedDates: [march(4), march(5)], daySnapshots: { [march(5)]: written('05:00') } },
    { selectedDates: [march(5)], snapshot: written('08:00') },
  ])
  // The swap passes through a step where both lie on 3 March, and the two texts must still be told
  // apart after it.
  expect(move(move(start, 3, 3), 3, 2).callSheets?.[0]).toMatchObject({
    date: march(2),
    selectedDates: [march(2), march(3)],
    snapshot: written('19:00'),
    daySnapshots: { [march(3)]: written('07:00') },
  })
})
