import { dayNumber } from '@common/wallTime'
import { expect, it } from 'vitest'
import { addressBookOf } from '@/data/contacts'
import { crewStatusOn } from '@/data/projects'
import type { Project } from '@/types'
import {
  buildDerivedBookings,
  crewPhases,
  crewWeeks,
  type DayState,
  daysFor,
  mergeAvailabilityLayers,
  normalizeCrewAvailabilityRow,
  withBookedDay,
  withNextStatus,
} from '.'

const period = (start: string, end = '') => ({ id: start, start, end })
const project = (parts: Partial<Project>): Project => ({
  id: 'p',
  name: 'Nordlicht',
  categories: [],
  temporaryGear: [],
  shootSchedule: {
    prepPeriods: [period('2026-03-01'), period(''), period('2026-02-20')],
    shootingPeriods: [period('2026-03-02', '2026-03-03'), period('2026-08-01')],
    returnDays: [period('2026-03-03', '2026-03-04')],
  },
  crew: [
    { id: 'a', contactId: 'c1', name: 'Ida' },
    { id: 'b', name: ' Bo ', role: 'DIT' },
  ],
  ...parts,
})

it('books people for each period, not for the months in between, and not on their days off', () => {
  const ida = { id: 'ida', name: 'Ida' }
  const { byContactId, unlinked } = buildDerivedBookings(
    [project({ crewSchedule: { a: { '2026-03-03': 'off' } } }), project({ id: 'old', archived: true })],
    addressBookOf([ida, { ...ida, id: 'c1', merged: true, mergedInto: 'ida' }]),
  )
  expect(byContactId.get('ida')?.map(({ start, end }) => [start, end])).toEqual([
    ['2026-02-20', '2026-02-20'],
    ['2026-03-01', '2026-03-02'],
    ['2026-03-04', '2026-03-04'],
    ['2026-08-01', '2026-08-01'],
  ])
  expect([...unlinked.values()]).toEqual([
    { name: 'Bo', roles: new Set(['DIT']), projects: new Set(['Nordlicht']) },
  ])
})

it('counts a day of two projects once in its week, and leads to the longer one', () => {
  const shoot = (id: string, start: string, end: string) =>
    project({
      id,
      name: id,
      shootSchedule: { prepPeriods: [], shootingPeriods: [period(start, end)], returnDays: [] },
    })
  const projects = [shoot('short', '2026-03-04', '2026-03-04'), shoot('long', '2026-03-03', '2026-03-09')]
  const people = crewWeeks(projects, addressBookOf([{ id: 'c1', name: 'Ida' }]), dayNumber('2026-03-02'), 3)
  expect(people.map(({ name }) => name)).toEqual(['Bo', 'Ida'])
  expect(people[1]?.weeks.map(({ days, projects: jobs }) => [days, jobs.map(({ id }) => id)])).toEqual([
    [6, ['long', 'short']],
    [1, ['long']],
    [0, []],
  ])
})

it('shows in its weeks also who has no contact, and whom a colleague knows by a contact of their own', () => {
  const theirs = project({
    id: 'theirs',
    crew: [
      { id: 'x', contactId: 'their-ida', name: 'Ida' },
      { id: 'y', contactId: 'their-cem', name: 'Cem' },
    ],
  })
  const people = crewWeeks(
    [project({}), theirs],
    addressBookOf([{ id: 'c1', name: 'Ida' }]),
    dayNumber('2026-03-02'),
    1,
  )
  expect(people.map(({ name, weeks: [week] }) => [name, week?.projects.map(({ id }) => id)])).toEqual([
    ['Bo', ['p']],
    ['Cem', ['theirs']],
    ['Ida', ['p', 'theirs']],
  ])
})

const day = '2026-03-02'
const range = { start: day, end: day }
const booking = (projectId: string) => ({ ...range, projectId, projectName: projectId })
it.each<[DayState, Partial<Parameters<typeof mergeAvailabilityLayers>[0]>]>([
  ['free', {}],
  ['unknown', { published: undefined }],
  ['booked', { bookings: [booking('a'), booking('a')] }],
  ['double_booked', { bookings: [booking('a'), booking('b')] }],
  ['unavailable', { notes: [range] }],
  ['conflict', { bookings: [booking('a')], notes: [range] }],
])('shows a day as %s', (status, layers) => {
  const cell = mergeAvailabilityLayers({ day, bookings: [], notes: [], published: [], ...layers })
  expect(cell.status).toBe(status)
})

it('knows who is away from a project, but not while another one has them', () => {
  const sick = { id: 'a', contactId: 'c1', name: 'Ida', unavailablePeriods: [{ start: day, end: '' }] }
  const crewSchedule = { a: { '2026-03-03': 'unavailable' } } as const
  const contacts = addressBookOf([{ id: 'c1', name: 'Ida' }])
  const { awayByContactId } = buildDerivedBookings([project({ crew: [sick], crewSchedule })], contacts)
  const awayFromProjects = awayByContactId.get('c1') ?? []
  const statusOn = (date: string, bookings = [] as ReturnType<typeof booking>[]) =>
    mergeAvailabilityLayers({ day: date, bookings, notes: [], awayFromProjects }).status
  expect([day, '2026-03-03', '2026-03-04'].map((date) => statusOn(date))).toEqual([
    'unavailable',
    'unavailable',
    'unknown',
  ])
  expect(statusOn(day, [booking('b')])).toBe('booked')
})

it('takes what people say themselves before notes about them', () => {
  const cell = mergeAvailabilityLayers({
    day,
    bookings: [],
    notes: [{ ...range, reason: 'maybe' }],
    published: [{ ...range, reason: 'holiday' }],
  })
  expect(cell).toMatchObject({ source: 'published', reason: 'holiday' })
  expect(
    normalizeCrewAvailabilityRow({ id: '1', owner_user_id: 'u', start_date: day, end_date: '2026-01-01' }),
  ).toMatchObject(range)
  expect(normalizeCrewAvailabilityRow({ id: '1', ownerUserId: 'u', start: '2026-02-30' })).toBeNull()
})

it('lists the days of a project once, and changes who is there', () => {
  const shoot = project({})
  expect(crewPhases(shoot)).toEqual([
    { type: 'prep', number: 2, days: ['2026-02-20'] },
    { type: 'prep', number: 1, days: ['2026-03-01'] },
    { type: 'shooting', number: 1, days: ['2026-03-02', '2026-03-03'] },
    { type: 'return', days: ['2026-03-04'] },
    { type: 'shooting', number: 2, days: ['2026-08-01'] },
  ])
  const early = { id: 'early', startDate: '2026-03-01', endDate: '2026-03-05' }
  const phases = crewPhases({ ...shoot, temporaryCrew: [early] })
  expect(phases.at(-1)).toEqual({ type: 'other', days: ['2026-03-05'] })
  expect([early, { id: 'always' }].map((one) => daysFor(one, phases).includes('2026-03-05'))).toEqual([
    true,
    false,
  ])
  const ida = { id: 'a', unavailablePeriods: [range] }
  expect([crewStatusOn(shoot, ida, day), crewStatusOn(shoot, ida, '2026-03-03')]).toEqual([
    'unavailable',
    'confirmed',
  ])
  expect(withNextStatus(shoot, ida, day).crewSchedule).toEqual({ a: { [day]: 'off' } })
  const days = ['2026-03-01', '2026-03-02', '2026-03-03']
  const booked = { id: 't', dateMode: 'range' as const, startDate: '2026-03-02', endDate: '2026-03-03' }
  expect(withBookedDay(booked, '2026-03-02', days).specificDates).toEqual(['2026-03-03'])
  expect(withBookedDay({ id: 'always' }, '2026-03-02', days).specificDates).toEqual([
    '2026-03-01',
    '2026-03-03',
  ])
})
