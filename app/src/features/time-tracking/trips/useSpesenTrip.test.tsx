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

const handedIn = { submissionId: 's', version: 1, weekStart: '2026-02-02', days: [], status: 'submitted' }

it.each([
  ['a week that is handed in', { handedInWeeks: [handedIn as never] }, [undefined, 8.4]],
  ['a timesheet in another currency', { rate: { currency: 'CHF' } }, [undefined, undefined]],
])('writes no per diem into %s', async (_, fields, perDiems) => {
  await loadRecords(expenses)
  const sheet = addRecord(timesheetProjects, fields)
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
  expect([first, last].map(({ id }) => getRecord(timeEntries, id)?.perDiem)).toEqual(perDiems)
})

it('takes the place and the start that were typed into the travel day after its trip had begun', async () => {
  const day = addRecord(timeEntries, { timesheetProjectId: 's', date: '2026-03-02', dayType: 'TRAVEL' })
  const spesenActiveTrip = createSpesenTrip({
    entry: day,
    settings: normalizeSpesenSettings(null),
    nowIso: '',
  })
  setPreferences((current) => ({ ...current, spesenActiveTrip }))
  updateRecord(timeEntries, day.id, { arrivalLocation: 'Lyon', travelStart: '05:00' })
  const { result } = renderHook(useSpesenTrip)
  expect(result.current.input?.startAt).toBe('2026-03-02T05:00:00Z')
  await act(async () => result.current.end('manual', '2026-03-03', '18:00'))
  expect(result.current.trip).toMatchObject({
    startTime: '05:00',
    destinationLabel: 'Lyon',
    country: 'FR',
    status: 'ended',
  })
  // From then on the trip's own form says when it began.
  act(() => result.current.change({ startTime: '06:00' }))
  expect(result.current.trip?.startTime).toBe('06:00')
})
