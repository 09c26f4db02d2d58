import { expect, it } from 'vitest'
import type { Shot } from '@/data/records/shots'
import type { Project } from '@/types'
import { createSchedulePlanner } from './scheduleDays'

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
