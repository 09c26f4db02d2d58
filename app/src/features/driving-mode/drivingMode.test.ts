import { afterEach, describe, expect, it } from 'vitest'
import type { AgendaStop } from '@/data/agenda'
import { translate } from '@/i18n'
import { formatStopCountdown } from './formatStopCountdown'
import { buildDrivingModeStops, listRentalStops } from './stops'

const zone = process.env.TZ
afterEach(() => {
  if (zone === undefined) delete process.env.TZ
  else process.env.TZ = zone
})

const at = (text: string) => new Date(text).getTime()
const stop = (id: string, time: string, more: Partial<AgendaStop> = {}) =>
  ({ id, kind: 'schedule', sortMs: at(time), isAllDay: false, isToday: true, ...more }) as AgendaStop
const place = (address: string) => ({
  mapsUrl: 'geo:',
  location: { name: '', address, coordinates: null, timezone: '' },
})

describe.each(['Europe/Berlin', 'America/Los_Angeles', 'Pacific/Auckland'])('in %s', (device) => {
  it('finds what is next, across days and clock changes', () => {
    process.env.TZ = device
    const now = new Date('2026-03-28T10:00')
    const rental = {
      id: 'r',
      pickup_at: '2026-03-29T09:00',
      return_at: '2026-03-28T09:59',
      pickup_location: 'Depot',
    }
    const pickups = listRentalStops(
      { rentals: [rental, { ...rental, id: 'old', deleted: true }, { id: 'none' }] },
      now,
    )
    expect(pickups).toMatchObject([{ id: 'rental:r:pickup', isToday: false, location: { address: 'Depot' } }])
    const call = stop('call', '2026-03-28T07:00')
    const prep = stop('prep', '2026-03-28T00:00', { isAllDay: true })
    const next = (...[schedule, legs]: Parameters<typeof buildDrivingModeStops>) =>
      buildDrivingModeStops(schedule, legs, now).nextStop?.id
    expect([next([call, prep], pickups), next([call, null, prep]), next([call]), next()]).toEqual([
      'rental:r:pickup',
      'prep',
      undefined,
      undefined,
    ])
    const tomorrow = stop('tomorrow', '2026-03-29T07:00', { isToday: false })
    const at = (...[time, legs]: [string, typeof pickups?]) =>
      buildDrivingModeStops([call], legs, new Date(time), [tomorrow]).nextStop?.id
    expect([at('2026-03-28T07:20'), at('2026-03-28T18:00'), at('2026-03-28T18:00', pickups)]).toEqual([
      'call',
      'tomorrow',
      'tomorrow',
    ])
  })
})

it('leads to those who supply gear for a project, in the night after its last evening', () => {
  const appointments = {
    halde: { name: 'Halde', pickupAt: '2026-03-24T14:00', returnAt: '2026-03-28T02:00' },
    kranich: {
      name: 'Kranich',
      returnAt: '2026-03-28T01:00',
      locationOverride: 'Gate 3',
      returnPerson: { name: 'Udo Rath' },
    },
    ofOther: { name: 'Süd', returnAt: '2026-03-28T01:00', returnPerson: { name: 'Mira Kehl' } },
    noTime: { name: 'Nord', returnAt: '2026-03-28' },
  }
  const project = { id: 'p', name: 'Concert', categories: [], temporaryGear: [] }
  const projects = [{ ...project, providerPickupAppointments: appointments }]
  const houses = [{ id: 'halde', name: 'Halde', address: 'Dock 1' }]
  const stops = listRentalStops(
    { projects, houses, isUser: (name) => name === 'Udo Rath' },
    new Date('2026-03-28T00:45'),
  )
  expect(stops.map(({ label, kind, location }) => [label, kind, location?.address])).toEqual([
    ['Kranich', 'return', 'Gate 3'],
    ['Halde', 'return', 'Dock 1'],
  ])
})

it('leads through the places of today in the order of the clock, from two on', () => {
  const now = new Date('2026-03-28T10:00')
  const stops = [
    stop('c', '2026-03-28T18:00', place('Pier')),
    stop('b', '2026-03-28T07:00', place('Studio')),
    stop('a', '2026-03-28T07:00', place('Hotel & Spa')),
  ]
  const { routeUrl, mappableTodayCount } = buildDrivingModeStops(stops, [], now)
  const { searchParams } = new URL(routeUrl)
  expect([searchParams.get('waypoints'), searchParams.get('destination')]).toEqual([
    'Hotel & Spa|Studio',
    'Pier',
  ])
  expect(mappableTodayCount).toBe(3)
  expect(buildDrivingModeStops(stops.slice(0, 1), [], now)).toMatchObject({
    routeUrl: '',
    mappableTodayCount: 1,
  })
})

it.each([
  ['2026-03-28T11:35', 'in 1 h 35 min'],
  ['2026-03-28T09:40', '20 min ago'],
  ['2026-03-28T10:00:50', 'Now'],
  ['soon', ''],
])('counts down to %s as "%s"', (time, text) => {
  const now = new Date('2026-03-28T10:00:20')
  expect(formatStopCountdown(stop('a', time), translate, now)).toBe(text)
  expect(formatStopCountdown(stop('a', time, { isAllDay: true }), translate, now)).toBe('')
})
