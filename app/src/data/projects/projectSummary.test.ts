/*
 * Follows one project from its schedule and gear to what is shown of it: the date label, the line
 * count, the readiness of its parts, the strip of days and the stage. Most cases share the project
 * below and replace single fields in a copy. Dates of "today" are passed in, so no result depends
 * on the clock.
 */
import { expect, it } from 'vitest'
import type { Project } from '@/types'
import { stageOf, stripOf, summaryOf } from './projectSummary'
import { readyPartsOf, readyPercent } from './readyParts'
import { formatScheduleDateLabel } from './schedule/formatScheduleDateLabel'

// The year is written once at the end while all dates share it, and on both ends when a period
// crosses into the next. A period of one day is written as one date, and one without dates is
// ignored.
it.each([
  [[], ''],
  [[{ start: '', end: '' }], ''],
  [[{ start: '2026-03-01', end: '2026-03-05' }, { start: '2026-03-10' }], '1.3 – 5.3, 10.3.2026'],
  [[{ start: '2026-03-10', end: '2026-03-10' }], '10.3.2026'],
  [[{ start: '2026-12-30', end: '2027-01-02' }], '30.12.2026 – 2.1.2027'],
])('writes the periods %j as "%s"', (periods, label) => {
  expect(formatScheduleDateLabel(periods)).toBe(label)
})

/**
 * The schedule has one day of preparation, an empty day, then shooting until 10 July: 132 days
 * from first to last, more than the 62 of a strip.
 */
const project: Project = {
  id: 'p',
  name: 'Overland',
  categories: [
    {
      id: 'c',
      name: 'Camera',
      items: [
        { id: '1', name: 'Body', quantity: 2, status: 'approved' },
        { id: '2', name: 'Lens', quantity: 1, status: 'needed' },
        { id: '3', name: 'Spare', quantity: 1, status: 'canceled' },
      ],
    },
  ],
  temporaryGear: [],
  shootSchedule: {
    prepPeriods: [{ start: '2026-03-01', end: '' }],
    shootingPeriods: [{ start: '2026-03-03', end: '2026-07-10' }],
    returnDays: [],
  },
}

// Lines are counted, not units: the two bodies are one line, and the canceled spare is none.
it('counts lines that are still wanted, and how many of them are settled', () => {
  expect(summaryOf(project)).toMatchObject({
    itemCount: 2,
    dateText: '1.3. – 10.7.2026',
  })
})

it('says how far each part of the preparation is, all counting alike, and leaves out what has no entry', () => {
  const tasks = [true, false, false, false].map((checked, index) => ({
    id: `${index}`,
    label: 'Task',
    checked,
  }))
  // One of two crew entries has a name, and one of four tasks is checked.
  const planned = {
    ...project,
    crew: [
      { id: 'a', role: '1st AC', name: 'Ida' },
      { id: 'b', role: 'DIT' },
    ],
    checklists: { prep: { items: tasks } },
  }
  const ready = readyPartsOf(planned)
  expect(ready.map(({ key, done, total }) => [key, done / total])).toEqual([
    ['days', 1],
    ['crew', 0.5],
    ['gear', 0.5],
    ['tasks', 0.25],
  ])
  // The parts 1, 0.5, 0.5 and 0.25 average 0.5625, hence 56. One part alone gives no percentage.
  expect([readyPercent(ready), readyPercent(ready.slice(0, 1))]).toEqual([56, null])
})

it('counts what a rental house lends for nothing as gear with a price', () => {
  const providerAssignments = [120, 0, undefined].map((customRate, index) => ({
    id: `${index}`,
    type: 'rental' as const,
    customRate,
  }))
  const items = [{ id: '1', name: 'Body', quantity: 3, providerAssignments }]
  const ready = readyPartsOf({ ...project, categories: [{ id: 'c', name: 'Camera', items }] })
  // The rates 120 and 0 are prices, an undefined one is not: 2 of 3.
  expect(ready).toContainEqual({ key: 'prices', done: 2, total: 3 })
})

it('shows the part of a long schedule in which today lies', () => {
  const summary = summaryOf(project)
  // Counted from 0 on 1 March, 3 March is position 2; the strip is not cut at its front yet.
  expect(stripOf(summary, '2026-03-03')).toMatchObject({ today: 2 })
  expect(stripOf(summary, '2026-03-03').days.slice(0, 3)).toEqual(['short', 'off', 'shoot'])
  const late = stripOf(summary, '2026-07-10')
  // 10 July is position 131. The strip starts at 70, the last start that still fills 62 days, so
  // today is its last cell, 61.
  expect(late.today).toBe(late.days.length - 1)
})

// The last shooting day itself still counts as shooting; the day after is wrapped.
it.each([
  ['2026-02-28', 'planned'],
  ['2026-03-01', 'prep'],
  ['2026-03-03', 'shooting'],
  ['2026-07-10', 'shooting'],
  ['2026-07-11', 'wrapped'],
])('says on %s that a production is %s', (today, stage) => {
  expect(stageOf(summaryOf(project), today)).toBe(stage)
  expect(stageOf(summaryOf({ ...project, shootSchedule: undefined }), today)).toBeNull()
})

// All cases are asked on 8 March. From 6 March to 4 May 58 days lie free, more than the 7 allowed,
// so the next block is being prepared; up to 12 March it is 5, and the shoot goes on.
it.each([
  [
    'prepared before its shooting days are known',
    { prepPeriods: [{ start: '2026-03-01', end: '' }] },
    'prep',
  ],
  [
    'back without any shooting day',
    { prepPeriods: [{ start: '2026-03-01', end: '' }], returnDays: [{ start: '2026-03-04', end: '' }] },
    'wrapped',
  ],
  [
    'between two blocks',
    {
      shootingPeriods: [
        { start: '2026-03-02', end: '2026-03-06' },
        { start: '2026-05-04', end: '' },
      ],
    },
    'prep',
  ],
  [
    'on a long weekend of its shoot',
    {
      shootingPeriods: [
        { start: '2026-03-02', end: '2026-03-06' },
        { start: '2026-03-12', end: '' },
      ],
    },
    'shooting',
  ],
])('says of a production that is %s how far it is', (_, shootSchedule, stage) => {
  const none = { prepPeriods: [], shootingPeriods: [], returnDays: [] }
  const planned = { ...project, shootSchedule: { ...none, ...shootSchedule } }
  expect(stageOf(summaryOf(planned), '2026-03-08')).toBe(stage)
})
