import { afterEach, expect, it, vi } from 'vitest'
import { updateRecord } from '@/core/records'
import { replaceAppState } from '@/core/state'
import { createEmptyState } from '@/data/createEmptyState'
import { readReminders } from '@/data/notifications/reminders'
import { shots } from '@/data/records/shots'
import type { Project } from '@/types'
import ringReminders from './ringReminders'

vi.mock('../routes/AppRoutes', () => ({ router: { navigate: vi.fn() } }))

afterEach(() => void vi.useRealTimers())

it('reminds a gaffer earlier once the first shot needs more light', async () => {
  vi.useFakeTimers({ now: new Date('2026-02-18T12:00'), toFake: ['Date', 'setTimeout', 'clearTimeout'] })
  const date = '2026-02-19'
  const project = {
    id: 'p',
    name: 'Kaltes Ufer',
    categories: [],
    temporaryGear: [],
    crew: [{ id: 'me', name: 'Knut', role: 'Gaffer', ownLabour: true }],
    shootSchedule: { shootingPeriods: [{ id: 'd', start: date, end: date }] },
    productionHub: { shootLocations: [{ id: 'l', name: 'Pier', address: 'Am Ufer 1', isPrimary: true }] },
    callSheets: [{ id: 's', date, schedule: { crewCall: '08:00' } }],
  } as unknown as Project
  const state = createEmptyState()
  const shot = { id: 'one', project_id: 'p', shoot_day: 1, sort_index: 'a', setup_time_lighting_mins: 0 }
  replaceAppState({
    ...state,
    projects: [project],
    shots: [shot as never],
    preferences: {
      ...state.preferences,
      drivingMode: { departureEnabled: true, departureLeadMinutes: 60 } as never,
    },
  })
  const calls = () => readReminders().map(({ body }) => body)
  await ringReminders()
  await vi.waitFor(() => expect(calls()).toEqual(['Call 08:00 at Pier']), 5000)
  updateRecord(shots, 'one', { setup_time_lighting_mins: 45 })
  await vi.waitFor(() => expect(calls()).toEqual(['Call 07:15 at Pier']), 5000)
})
