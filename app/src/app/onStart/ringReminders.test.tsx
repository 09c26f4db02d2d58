/*
 * Runs the reminders against a made-up project and a clock that stands at noon on the day before
 * the shoot, then reads which reminders were stored. Both cases go through one helper, which fills
 * the state before it starts the reminders, because the first look reads that state at once.
 */
import { afterEach, expect, it, vi } from 'vitest'
import { updateRecord } from '@/core/records'
import { replaceAppState } from '@/core/state'
import { createEmptyState } from '@/data/createEmptyState'
import { readReminders } from '@/data/notifications/reminders'
import type { CallSheet } from '@/data/records/project-sections/callSheets'
import { shots } from '@/data/records/shots'
import type { Project } from '@/types'
import ringReminders from './ringReminders'

// The module under test imports the router, which would otherwise bring in the routes of the whole
// application.
vi.mock('../routes/AppRoutes', () => ({ router: { navigate: vi.fn() } }))

const date = '2026-02-19'

/** Begins at noon of the day before a shoot, and answers how to read of which calls a gaffer is reminded. */
async function remindGaffer(sheet: Partial<CallSheet>) {
  // Only the date and the timeouts are faked; waitFor moves them on with each check, which lets
  // the rest after an edit run out.
  vi.useFakeTimers({ now: new Date('2026-02-18T12:00'), toFake: ['Date', 'setTimeout', 'clearTimeout'] })
  const project = {
    id: 'p',
    name: 'Kaltes Ufer',
    categories: [],
    temporaryGear: [],
    crew: [{ id: 'me', name: 'Knut', role: 'Gaffer', ownLabour: true }],
    shootSchedule: { shootingPeriods: [{ id: 'd', start: date, end: date }] },
    productionHub: { shootLocations: [{ id: 'l', name: 'Pier', address: 'Am Ufer 1', isPrimary: true }] },
    callSheets: [{ id: 's', date, schedule: { crewCall: '08:00' }, ...sheet }],
  } as unknown as Project
  // No time for light at first, so the crew call of 08:00 stands and the lead of 60 minutes gives
  // 07:00.
  const shot = { id: 'one', project_id: 'p', shoot_day: 1, sort_index: 'a', setup_time_lighting_mins: 0 }
  const drivingMode = { departureEnabled: true, departureLeadMinutes: 60 } as never
  const state = createEmptyState()
  replaceAppState({
    ...state,
    projects: [project],
    shots: [shot as never],
    preferences: { ...state.preferences, drivingMode },
  })
  // Resolves before the plan is made, as the first look is not awaited. Hence the tests poll.
  await ringReminders()
  return () => readReminders().map(({ body, date: at }) => [body, new Date(at)])
}

afterEach(() => void vi.useRealTimers())

it('reminds a gaffer earlier once the first shot needs more light', async () => {
  const read = await remindGaffer({})
  await vi.waitFor(() => expect(read()).toEqual([['Call 08:00 at Pier', new Date(`${date}T07:00`)]]), 20_000)
  // 45 minutes of light move the call from 08:00 to 07:15, and the reminder to 06:15.
  updateRecord(shots, 'one', { setup_time_lighting_mins: 45 })
  await vi.waitFor(() => expect(read()).toEqual([['Call 07:15 at Pier', new Date(`${date}T06:15`)]]), 20_000)
})

it('reminds whoever is called after midnight in the evening before', async () => {
  // With a wrap at 01:30 the call at 00:30 falls in the night after the 19th; 60 minutes earlier
  // is 23:30 on the 19th.
  const read = await remindGaffer({
    schedule: { crewCall: '14:00', wrap: '01:30' },
    overrides: { crew: { me: { callTime: '00:30' } } },
  })
  await vi.waitFor(() => expect(read()).toEqual([['Call 00:30 at Pier', new Date(`${date}T23:30`)]]), 20_000)
})
