import { act, renderHook } from '@testing-library/react'
import { expect, it, vi } from 'vitest'
import { addRecord, getRecord, loadRecords, updateRecord } from '@/core/records'
import { setPreferences } from '@/core/state'
import { createSpesenTrip, normalizeSpesenSettings } from '@/data/billing'
import { expenses } from '@/data/records/expenses'
import { timeEntries } from '@/data/records/timeEntries'
import { timesheetProjects } from '@/data/records/timesheetProjects'
import { useSpesenTrip } from './useSpesenTrip'

vi.mock('@/data/location/services/geocodeAddress', () => ({
  geocodeAddress: async () => ({ countryCode: 'fr', city: 'Lyon', state: '' }),
}))

it('writes no per diem into a week that is handed in', async () => {
  await loadRecords(expenses)
  const handedIn = { submissionId: 's', version: 1, weekStart: '2026-02-02', days: [], status: 'submitted' }
  const sheet = addRecord(timesheetProjects, { handedInWeeks: [handedIn as never] })
  // A Sunday and a Monday.
  const [first, last] = ['2026-02-08', '2026-02-09'].map((date) =>
    addRecord(timeEntries, { timesheetProjectId: sheet.id, date, dayType: 'TRAVEL' }),
  )
  if (!first || !last) throw new Error('There are no days')
  const trip = createSpesenTrip({ entry: first, settings: normalizeSpesenSettings(null), nowIso: '' })
  const end = { status: 'ended', endDate: last.date, endTime: '20:00' } as const
  setPreferences((current) => ({ ...current, spesenActiveTrip: { ...trip, ...end } }))
  const { result } = renderHook(useSpesenTrip)
  act(() => result.current.book())
  expect([first, last].map(({ id }) => getRecord(timeEntries, id)?.perDiem)).toEqual([undefined, 8.4])
})

it('takes the place that was typed into the travel day after its trip had begun', async () => {
  const day = addRecord(timeEntries, { timesheetProjectId: 's', date: '2026-03-02', dayType: 'TRAVEL' })
  const spesenActiveTrip = createSpesenTrip({
    entry: day,
    settings: normalizeSpesenSettings(null),
    nowIso: '',
  })
  setPreferences((current) => ({ ...current, spesenActiveTrip }))
  updateRecord(timeEntries, day.id, { arrivalLocation: 'Lyon' })
  const { result } = renderHook(useSpesenTrip)
  await act(async () => result.current.end('manual', '2026-03-03', '18:00'))
  expect(result.current.trip).toMatchObject({ destinationLabel: 'Lyon', country: 'FR', status: 'ended' })
})
