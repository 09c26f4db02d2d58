import { act, renderHook } from '@testing-library/react'
import { expect, it, vi } from 'vitest'
import { addCompany, beginCompanies } from '@/core/companies'
import { bookTrip as changeTrip, tripOf } from '@/core/expenses'
import { createProject } from '@/core/projects'
import { addRecord, getLoaded, getRecord, loadRecords, removeRecord, updateRecord } from '@/core/records'
import { setPreferences } from '@/core/state'
import { createSpesenTrip, normalizeSpesenSettings } from '@/data/billing'
import { type Expense, expenses } from '@/data/records/expenses'
import { type TimeEntry, timeEntries } from '@/data/records/timeEntries'
import { timesheetProjects } from '@/data/records/timesheetProjects'
import { findDay, writeDay } from '../dayEdits'
import { useSpesenTrip } from './useSpesenTrip'

const countries: Record<string, string> = { Lyon: 'fr', Bergen: 'no' }
vi.mock('@/data/location/services/geocodeAddress', () => ({
  geocodeAddress: async (city: string) => ({ countryCode: countries[city], city, state: '' }),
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

it('goes on to where the travel days led on which somebody was still traveling', async () => {
  const day = (date: string, fields: object) =>
    addRecord(timeEntries, { timesheetProjectId: 's', date, dayType: 'TRAVEL', ...fields })
  const first = day('2026-03-02', { callTime: '08:00', arrivalLocation: 'Lyon' })
  const next = day('2026-03-04', { callTime: '15:00', wrapTime: '00:30' })
  const spesenActiveTrip = createSpesenTrip({
    entry: first,
    settings: normalizeSpesenSettings(null),
    nowIso: '',
  })
  setPreferences((current) => ({ ...current, spesenActiveTrip }))
  const { result } = renderHook(useSpesenTrip)
  await act(async () => result.current.goOn(next.date))
  // People answer as soon as they are asked, and say later where they went.
  act(() => updateRecord(timeEntries, next.id, { arrivalLocation: 'Bergen' }))
  await act(async () => result.current.end('travelDay', '2026-03-06', '18:00'))
  expect(result.current.trip?.legs).toMatchObject([
    { to: 'Lyon', country: 'FR' },
    { to: 'Bergen', country: 'NO', arrivedAt: '2026-03-05T00:30:00Z' },
  ])
  expect(result.current.breakdown?.details.map(({ baseRate }) => baseRate)).toEqual([36, 53, 53, 75, 50])
})

it('books a trip for the company whose books are open', async () => {
  await loadRecords(expenses)
  await beginCompanies()
  const { id: companyId } = addCompany({ name: 'Nord Verleih', numbering: {} })
  const entry = addRecord(timeEntries, { timesheetProjectId: 's', date: '2026-03-02', dayType: 'TRAVEL' })
  const begun = createSpesenTrip({ entry, settings: normalizeSpesenSettings(null), nowIso: '' })
  const ended = { status: 'ended', endDate: '2026-03-03', endTime: '18:00' } as const
  setPreferences((current) => ({ ...current, spesenActiveTrip: { ...begun, ...ended } }))
  const { result } = renderHook(useSpesenTrip)
  act(() => result.current.book())
  expect(getLoaded(expenses).map((expense) => expense.companyId)).toContain(companyId)
})

function bookTrip(entry: TimeEntry, endDate: string) {
  const begun = createSpesenTrip({ entry, settings: normalizeSpesenSettings(null), nowIso: '' })
  const ended = { status: 'ended', endDate, endTime: '18:00' } as const
  setPreferences((current) => ({ ...current, spesenActiveTrip: { ...begun, ...ended } }))
  const { result } = renderHook(useSpesenTrip)
  act(() => result.current.book())
}

it('pays the per diem of a day that is noted after its trip was booked, until that trip is closed', async () => {
  await loadRecords(expenses)
  const sheet = addRecord(timesheetProjects, {})
  const entry = addRecord(timeEntries, {
    timesheetProjectId: sheet.id,
    date: '2026-03-09',
    dayType: 'TRAVEL',
  })
  bookTrip(entry, '2026-03-12')

  act(() => writeDay(sheet.id, '2026-03-10', { callTime: '08:00' }))
  expect(findDay(sheet.id, '2026-03-10')?.perDiem).toBe(22.4) // with breakfast at the hotel
  // It was the wrong day: nothing of it stays.
  act(() => writeDay(sheet.id, '2026-03-10', { callTime: '' }))
  expect(findDay(sheet.id, '2026-03-10')).toBeUndefined()

  const trip = getLoaded(expenses).find(({ linkedTimeEntryId }) => linkedTimeEntryId === entry.id)
  act(() => updateRecord(expenses, trip?.id ?? '', { status: 'final' }))
  act(() => writeDay(sheet.id, '2026-03-11', { callTime: '08:00' }))
  expect(findDay(sheet.id, '2026-03-11')).toMatchObject({ callTime: '08:00' })
  expect(findDay(sheet.id, '2026-03-11')?.perDiem).toBeUndefined()
})

it('leaves a planned journey its per diem when somebody takes back when it began', async () => {
  await loadRecords(expenses)
  const date = '2026-04-09'
  const project = createProject({ name: 'Ufer', travelDays: [{ id: 'out', start: date, end: date }] })
  const { id } = addRecord(timesheetProjects, { linkedProjectId: project.id })
  act(() => writeDay(id, date, { travelStart: '07:00' }))
  bookTrip(findDay(id, date) as TimeEntry, '2026-04-12')
  act(() => writeDay(id, date, { travelStart: '' }))
  expect(findDay(id, date)?.perDiem).toBe(14)
})

it('is one expense, also where a second device books it without a network, and its days follow a later change', async () => {
  await loadRecords(expenses)
  const { id } = addRecord(timesheetProjects, {})
  const [first, last] = ['2026-05-06', '2026-05-07'].map((date) =>
    addRecord(timeEntries, { timesheetProjectId: id, date, dayType: 'TRAVEL' }),
  )
  if (!first || !last) throw new Error('There are no days')
  const findTrip = () => getLoaded(expenses).find(({ linkedTimeEntryId }) => linkedTimeEntryId === last.id)
  bookTrip(first, last.date)
  const onPhone = findTrip()
  removeRecord(expenses, onPhone?.id ?? '')
  bookTrip(first, last.date)
  const trip = findTrip()
  expect([trip?.id, getRecord(timeEntries, first.id)?.perDiem]).toEqual([onPhone?.id, 14])

  const lunch = { breakfast: false, lunch: true, dinner: false }
  act(() => void changeTrip({ ...tripOf(trip as Expense), mealOverrides: { [first.date]: lunch } }, null))
  expect(getRecord(timeEntries, first.id)?.perDiem).toBe(2.8)
})
