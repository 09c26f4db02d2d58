/*
 * Checks the planner from the outside: small projects go in, and the tests read drift, strip
 * lengths, clock times and department calls from the days that come out. Each plan comes from a
 * new planner, so no day is carried over from another case. The records hold just the fields a
 * case needs and are cast to their full types.
 */
import { instantAt } from '@common/wallTime'
import { expect, it } from 'vitest'
import type { Scene } from '@/data/records/scenes'
import type { Shot } from '@/data/records/shots'
import type { Project } from '@/types'
import {
  clockOn,
  createSchedulePlanner,
  departmentCallsOn,
  minutesInto,
  unscheduledStrips,
} from './scheduleDays'

it('measures a day by the clocks of the place, also of the main one', () => {
  const project = {
    id: 'p',
    settings: { crewCallTime: '08:00' },
    shootSchedule: { shootingPeriods: [{ id: 'a', start: '2026-03-02', end: '2026-03-02' }] },
    productionHub: { shootLocations: [{ id: 'tokyo', name: 'Tokyo', timezone: 'Asia/Tokyo' }] },
  } as unknown as Project
  // Called at 08:00 and an hour long, the shot should end at 09:00 in Tokyo. It is completed at
  // 09:10 there, hence a drift of 10. No shooting period names the place, so this also covers the
  // fallback to the main one.
  const shot = {
    id: 's',
    project_id: 'p',
    shoot_day: 1,
    expected_duration_secs: 3600,
    shot_status: 'completed',
    completed_at: '2026-03-02T00:10:00.000Z', // 09:10 there
  } as Shot
  const [day] = createSchedulePlanner()({ project, scenes: [], shots: [shot], characters: [] })
  expect(day?.drift?.deltaMins).toBe(10)
})

it('counts set-ups into what a scene takes of a day, also while it waits for one', () => {
  const project = {
    id: 'p',
    shootSchedule: { shootingPeriods: [{ id: 'a', start: '2026-03-02', end: '2026-03-02' }] },
  } as unknown as Project
  const scenes = [{ id: 'shed', project_id: 'p', setup_time_lighting_mins: 15 } as Scene]
  // Two equal shots of one scene, one planned for day 1 and one without a day. They take different
  // ways through the code, yet each has to come to 15 + 60 = 75 minutes.
  const shots = [1, undefined].map(
    (shoot_day) =>
      ({
        id: `day ${shoot_day}`,
        project_id: 'p',
        scene_id: 'shed',
        shoot_day,
        expected_duration_secs: 3600,
      }) as Shot,
  )
  const source = { project, scenes, shots, characters: [] }
  const [day] = createSchedulePlanner()(source)
  const strips = [...(day?.strips ?? []), ...unscheduledStrips(source)]
  expect(strips.map(({ totalMins }) => totalMins)).toEqual([75, 75])
})

it.each([
  ['an ordinary night', '2026-03-21', ['22:00', '02:00', '04:00']],
  ['the night in which clocks go forward', '2026-03-28', ['22:00', '03:00', '05:00']],
  ['the night in which they go back', '2026-10-24', ['22:00', '02:00', '03:00']],
])('shows the plan of %s by the clocks of its place', (_, date, expected) => {
  const project = {
    id: 'p',
    settings: { crewCallTime: '22:00' },
    shootSchedule: { shootingPeriods: [{ id: 'a', start: date, end: date }] },
    productionHub: { shootLocations: [{ id: 'pier', name: 'Pier', timezone: 'Europe/Berlin' }] },
  } as unknown as Project
  // Different scenes keep the two shots from joining into one strip. From 22:00 the plan counts
  // 1320, 1560 and 1680, whatever the clocks do.
  const shots = [4, 2].map(
    (hours) =>
      ({ id: `${hours}`, scene_id: `${hours}`, shoot_day: 1, expected_duration_secs: hours * 3600 }) as Shot,
  )
  const [day] = createSchedulePlanner()({ project, scenes: [], shots, characters: [] })
  if (!day) throw new Error('The day is missing')
  // Four hours after 22:00 it is 03:00 if clocks went forward. When they go back, the second strip
  // still starts at 02:00, but the end two hours later reads 03:00.
  expect([...day.strips.map(({ start }) => start), day.end].map((time) => clockOn(day, time))).toEqual(
    expected,
  )
  const call = instantAt(date, 22 * 60, 'Europe/Berlin')?.getTime() ?? 0
  // Five hours in, the count goes on past midnight to 1620. After 23 hours it would be 2700,
  // beyond the day's end at 1680, so the day is no longer on.
  const hoursLater = [0, 5, 23].map((hours) => minutesInto(day, call + hours * 3_600_000))
  expect(hoursLater).toEqual([22 * 60, 27 * 60, null])
})

it('calls the director as the call sheet of the day does, once there is one', () => {
  const project = {
    id: 'p',
    settings: { crewCallTime: '08:00' },
    shootSchedule: { shootingPeriods: [{ id: 'a', start: '2026-03-02', end: '2026-03-02' }] },
  } as unknown as Project
  const shot = { id: 's', shoot_day: 1, setup_time_lighting_mins: 45, expected_duration_secs: 600 } as Shot
  // Plans the same day with other call sheets, so that a difference in the result can come only
  // from them.
  const callsWith = (callSheets: Project['callSheets']) => {
    const source = { project: { ...project, callSheets }, scenes: [], shots: [shot], characters: [] }
    const [day] = createSchedulePlanner()(source)
    return day && departmentCallsOn(source.project, day)
  }
  // Lighting takes 45 minutes before 08:00, hence 07:15 in both cases. A sheet with the day's date
  // but no line for the director moves that call to the general one, 08:00.
  expect(callsWith([])).toMatchObject({ light: '07:15', director: '07:30' })
  expect(callsWith([{ id: 's', date: '2026-03-02' }])).toMatchObject({ light: '07:15', director: '08:00' })
})
