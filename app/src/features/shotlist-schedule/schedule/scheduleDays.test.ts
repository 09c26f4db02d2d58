import { expect, it } from 'vitest'
import type { Scene } from '@/data/records/scenes'
import type { Shot } from '@/data/records/shots'
import type { Project } from '@/types'
import { createSchedulePlanner, unscheduledStrips } from './scheduleDays'

it('measures a day by the clocks of the place, also of the main one', () => {
  const project = {
    id: 'p',
    settings: { crewCallTime: '08:00' },
    shootSchedule: { shootingPeriods: [{ id: 'a', start: '2026-03-02', end: '2026-03-02' }] },
    productionHub: { shootLocations: [{ id: 'tokyo', name: 'Tokyo', timezone: 'Asia/Tokyo' }] },
  } as unknown as Project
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
