/*
 * Checks how a project's shooting periods and the timeline of gear become calendar events, and how
 * moving an event changes the project in turn. The events' ids link both directions: an edit finds
 * its period through the id that projectToCalendarEvents gave out.
 */
import { expect, it } from 'vitest'
import type { Project } from '@/types'
import { applyCalendarEventEdit, projectToCalendarEvents, timelineToCalendarEvents } from '.'

const project = (fields: Partial<Project>): Project => ({
  id: 'p',
  name: 'Kaltes Ufer',
  categories: [],
  temporaryGear: [],
  ...fields,
})
const shooting = (...shootingPeriods: { start: string; end: string }[]) => ({
  shootSchedule: { prepPeriods: [], shootingPeriods, returnDays: [] },
})

it('gives each day of a period its event', () => {
  const events = projectToCalendarEvents(project(shooting({ start: '2026-02-02', end: '2026-02-04' })))
  expect(events.map(({ title, start, totalDays }) => [title, start, totalDays])).toEqual([
    ['Kaltes Ufer - Shooting (Start)', '2026-02-02', 3],
    ['Kaltes Ufer - Shooting (Day 2)', '2026-02-03', 3],
    ['Kaltes Ufer - Shooting (End)', '2026-02-04', 3],
  ])
})

// 6 February 2026 is a Friday, so Monday the 9th is the next day that stays. A period of excluded
// days alone gives no event. An empty end, an end before the start or an implausibly distant one
// leaves the first day.
it.each([
  ['one day', { start: '2026-02-06', end: '' }, ['2026-02-06']],
  ['a weekend between', { start: '2026-02-06', end: '2026-02-09' }, ['2026-02-06', '2026-02-09']],
  ['only a weekend', { start: '2026-02-07', end: '2026-02-08' }, []],
  ['a holiday', { start: '2026-01-05', end: '2026-01-07' }, ['2026-01-05', '2026-01-07']],
  ['an end before its start', { start: '2026-02-06', end: '2026-02-03' }, ['2026-02-06']],
  ['a wrong year', { start: '2026-02-06', end: '2062-02-07' }, ['2026-02-06']],
])('leaves out what the project leaves out: %s', (_, period, days) => {
  const exclusions = { excludeWeekendsFromCalendar: true, excludeHolidaysFromCalendar: true }
  const events = projectToCalendarEvents(project({ ...shooting(period), ...exclusions }))
  expect(events.map(({ start }) => start)).toEqual(days)
})

it('moves one period by the days that its event was moved', () => {
  const start = { start: '2026-02-06', end: '2026-02-10' } // Friday to Tuesday
  // Two identical periods, so that dates alone can't tell which one is meant. With the weekend
  // left out, the second event is Monday the 9th of the first period.
  const before = project({ ...shooting(start, start), excludeWeekendsFromCalendar: true })
  const monday = projectToCalendarEvents(before)[1]
  const after = applyCalendarEventEdit(before, monday?.id ?? '', { start: '2026-02-10' })
  // From the 9th to the 10th is one day, so the whole period shifts by one; its twin stays.
  expect(after.shootSchedule?.shootingPeriods).toEqual([{ start: '2026-02-07', end: '2026-02-11' }, start])
  // An unreadable date or unknown id returns the very same object, not a copy.
  expect(applyCalendarEventEdit(before, monday?.id ?? '', { start: 'soon' })).toBe(before)
  expect(applyCalendarEventEdit(before, 'unknown', { start: '2026-02-10' })).toBe(before)
})

it('shows what happens to gear, by the best name that it has', () => {
  const entry = { id: 'e', event_type: 'rental_out', start_date: '2026-02-06T10:00:00Z' }
  const items = [{ id: 'g', brand: 'RED', model: 'KOMODO-X' }]
  // Four entries give two events: the type "lost" and an empty start yield none. Without linked
  // gear the title falls back to "Gear", and without an end date the event ends on its start day.
  const events = timelineToCalendarEvents(
    [{ ...entry, owned_gear_id: 'g' }, entry, { ...entry, event_type: 'lost' }, { ...entry, start_date: '' }],
    items,
  )
  expect(events.map(({ title, end }) => [title, end])).toEqual([
    ['RED KOMODO-X — Out', '2026-02-06'],
    ['Gear — Out', '2026-02-06'],
  ])
})
