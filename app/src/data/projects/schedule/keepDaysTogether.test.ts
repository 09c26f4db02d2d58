/*
 * Merges two versions of a project where one device has moved a shooting day and the other has
 * changed call times or call sheets by the old numbers and dates. The moved version is made by
 * `movedShootingDays` and `withMovedDays`, so it has already taken its own times and sheets along.
 * The first two tests merge both ways round, as the result must not depend on which side is
 * `mine`.
 */
import { expect, it } from 'vitest'
import { mergeVersions } from '@/data/changes'
import { projects } from '@/data/records/projects'
import type { Project } from '@/types'
import { movedShootingDays, withMovedDays } from './moveShootingDays'

const march = (day: number) => `2026-03-0${day}`
const onDays = (...days: number[]) => ({
  shootingPeriods: days.map((day, index) => ({ id: `${index}`, start: march(day), end: march(day) })),
})
const common = {
  id: 'p',
  name: 'Ufer',
  categories: [],
  temporaryGear: [],
  shootSchedule: onDays(2, 3, 4),
  settings: { dayCallTimes: { 1: '07:00', 2: '08:00' } },
  callSheets: [{ id: 'first', date: march(2) }],
} as unknown as Project

/** The first day becomes the last one. */
function moved(): Project {
  // 2 March goes to 6 March, so the dates are 3, 4 and 6: old day 1 is now 3, 2 is 1, and 3 is 2.
  const after = { ...common, shootSchedule: onDays(6, 3, 4) } as unknown as Project
  const days = movedShootingDays(common, after)
  if (!days) throw new Error('No day has moved')
  return withMovedDays(after, days)
}

/** As either device merges it. */
const mergedWith = (offline: Project) =>
  [
    { mine: offline, theirs: moved() },
    { mine: moved(), theirs: offline },
  ].map((sides) => mergeVersions(projects, { common, ...sides }))

it('takes what a device without a network said of a day to where another one has moved that day', () => {
  const offline: Project = {
    ...common,
    settings: { dayCallTimes: { 1: '05:00', 2: '08:00', 3: '12:00' } },
    callSheets: [
      { id: 'first', date: march(2), title: 'Dawn' },
      { id: 'new', date: march(2) },
    ],
  }
  for (const { record, refused } of mergedWith(offline)) {
    // '05:00' was said of old day 1, now 3, and '12:00' of old day 3, now 2.
    expect(record).toMatchObject({
      settings: { dayCallTimes: { 1: '08:00', 2: '12:00', 3: '05:00' } },
      callSheets: [
        { id: 'first', date: march(6), title: 'Dawn' },
        { id: 'new', date: march(6) },
      ],
    })
    // The mover's '07:00' under 3 only came along with its day, so it doesn't compete with
    // '05:00'.
    expect(refused).toEqual([])
  }
})

it('takes back the call time of the day that it was set for, also where that has moved since', () => {
  // Day 1 has lost its time here, so the '07:00' that the mover holds under 3 has to go.
  const offline: Project = { ...common, settings: { dayCallTimes: { 2: '08:00' } } }
  for (const { record, refused } of mergedWith(offline)) {
    expect([(record as Project).settings, refused]).toEqual([{ dayCallTimes: { 1: '08:00' } }, []])
  }
})

it('does so where periods share a day, which is no move by itself', () => {
  // Lies on 3 March like period 1: four periods, but still three numbered days.
  const second = { id: 'second', start: march(3), end: march(3) }
  const withSecond = (project: Project): Project => {
    const { shootSchedule } = project as Required<Project>
    const shootingPeriods = [...shootSchedule.shootingPeriods, second]
    return { ...project, shootSchedule: { ...shootSchedule, shootingPeriods } }
  }
  const mine = withSecond({ ...common, settings: { dayCallTimes: { 1: '05:00', 2: '08:00' } } })
  const { record } = mergeVersions(projects, {
    common: withSecond(common),
    mine,
    theirs: withSecond(moved()),
  })
  expect((record as Project).settings).toEqual({ dayCallTimes: { 1: '08:00', 3: '05:00' } })
})
