/*
 * Checks the location helpers through their public index, from choosing the place of a shooting
 * period to links, pasted coordinates, time zones and sun times. Most cases share one small tree
 * of places and read only the fields they are about. The last case goes through `withPlaceOnDay`
 * of the projects module, which splits and joins periods by place.
 */
import { describe, expect, it, test } from 'vitest'
import { withPlaceOnDay } from '@/data/projects'
import {
  computeSunTimes,
  groupMasterLocations,
  mapsAppLink,
  mapsLink,
  parseCoordinates,
  resolveShootLocation,
  resolveStopLocation,
  sunTimeText,
  timeZoneAt,
} from '.'

/**
 * Each entry has its part: the shed has an empty address and no point, so it must inherit both;
 * the loft is a set of a set; the wall is the main place although it isn't first.
 */
const locations = [
  { id: 'slip', name: 'Old slipway', address: 'Am Außentief 4', coordinates: '54.12, 8.9' },
  { id: 'shed', name: 'Boat shed', parentId: 'slip', address: '' },
  { id: 'loft', name: 'Loft', parentId: 'shed' },
  { id: 'wall', name: 'Harbor wall', isPrimary: true },
]

test('a period is shot at its place, else at the main one, else where the project says', () => {
  const project = { productionHub: { shootLocations: locations }, location: 'Wittsand' }
  const at = (locationId?: string) =>
    resolveStopLocation(project, { start: '2026-02-19', end: '', locationId })?.name
  // An id that no longer exists is treated like none at all: both lead to the main place.
  expect([at('slip'), at('gone'), at()]).toEqual(['Old slipway', 'Harbor wall', 'Harbor wall'])
  expect(resolveStopLocation({ location: ' Wittsand ' })).toMatchObject({
    name: 'Wittsand',
    address: 'Wittsand',
  })
  // Blank text counts as no place, so callers get null rather than a place with an empty name.
  expect(resolveStopLocation({ location: ' ' })).toBeNull()
})

test('nobody is sent to a place that was rejected, or is only a backup', () => {
  const at = (...statuses: string[]) =>
    resolveStopLocation({
      productionHub: {
        shootLocations: statuses.map((status, index) => ({
          id: status,
          name: status,
          status,
          isPrimary: !index,
        })),
      },
    })?.name
  // The first status in each list is also the main place, which proves that being the main one
  // doesn't save a rejected or backup location. Confirmed also beats an option listed before it.
  // With nothing but a rejected place, there is no result.
  expect([at('rejected', 'option', 'confirmed'), at('backup', 'scouting'), at('rejected')]).toEqual([
    'confirmed',
    'scouting',
    undefined,
  ])
})

it('says where a place in the forest is, which has no address', () => {
  const clearing = { id: 'clearing', name: 'Clearing', address: ' ', coordinates: '47.5012, 11.2034' }
  expect(resolveShootLocation('clearing', [clearing])?.address).toBe('47.5012, 11.2034')
})

// The bridge has an address but no point, so the inherited point is only good for the sun. The
// links have to use the address, or people would be led to the slipway.
it('leads to the address of a set that has its own, and keeps the sun of its master there', () => {
  const bridge = { id: 'bridge', parentId: 'slip', address: 'Am Sieltor 9' }
  const place = resolveShootLocation('bridge', [...locations, bridge])
  expect(place?.coordinates).toEqual({ lat: 54.12, lng: 8.9 })
  expect(mapsLink(place)).toContain('Am%20Sieltor%209')
  expect(mapsAppLink(place)).toContain('Am%20Sieltor%209')
  // The counterpart: the shed has no address of its own, so here the master's exact point is the
  // right target.
  expect(mapsLink(resolveShootLocation('shed', locations))).toContain('54.12')
})

it('finds a set at the address of its master, and loses no set of a set', () => {
  expect(resolveShootLocation('shed', locations)).toMatchObject({
    name: 'Boat shed',
    address: 'Am Außentief 4',
    coordinates: { lat: 54.12, lng: 8.9 },
  })
  const { groups, standalones } = groupMasterLocations(locations)
  expect(groups.map(({ master, sets }) => [master.id, ...sets.map(({ id }) => id)])).toEqual([
    ['slip', 'shed'],
  ])
  // The loft's parent is itself a set and heads no group, so the loft has to turn up among the
  // standalones. The order is part of the check.
  expect(standalones.map(({ id }) => id)).toEqual(['wall', 'loft'])
})

// The rows cover a dot or comma as decimal sign, several separators, links and compass notation.
// For the angles, 52 + 30/60 + 36/3600 gives 52.51, and W turns 13.25 negative. A latitude of
// 152.52 is beyond 90 and gives null, and whole numbers count only when they are the entire text,
// which keeps the street address out.
it.each([
  ['52.52, 13.405', { lat: 52.52, lng: 13.405 }],
  ['-36.85 174.76', { lat: -36.85, lng: 174.76 }],
  ['https://maps.example/@54.1201,8.9034,17z', { lat: 54.1201, lng: 8.9034 }],
  ['geo:54.1,8.9?q=x', { lat: 54.1, lng: 8.9 }],
  ['52, 13', { lat: 52, lng: 13 }],
  ['52,52; 13,405', { lat: 52.52, lng: 13.405 }],
  [`52°30'36.0"N 13°15'00"W`, { lat: 52.51, lng: -13.25 }],
  ['152.52, 13.405', null],
  ['Flat 2, 14 Baker Street', null],
  ['Deichstraße 31', null],
])('reads %j as a point', (text, point) => expect(parseCoordinates(text)).toEqual(point))

it('knows the zone of a place offline', async () => {
  expect(await timeZoneAt({ lat: 52.52, lng: 13.405 })).toBe('Europe/Berlin')
  expect(await timeZoneAt({ lat: 34.05, lng: -118.24 })).toBe('America/Los_Angeles')
})

describe('sun times', () => {
  // By an observatory's tables.
  it.each([
    ['Berlin', 52.52, 13.405, 'Europe/Berlin', '2026-06-21', '04:43', '21:33'],
    ['Berlin', 52.52, 13.405, 'Europe/Berlin', '2026-12-21', '08:15', '15:54'],
    ['Los Angeles', 34.05, -118.24, 'America/Los_Angeles', '2026-06-21', '05:42', '20:08'],
    ['Auckland', -36.85, 174.76, 'Pacific/Auckland', '2026-12-21', '05:58', '20:39'],
    ['Tromsø', 69.65, 18.96, 'Europe/Oslo', '2027-05-10', '02:27', '23:01'],
    ['Tromsø', 69.65, 18.96, 'Europe/Oslo', '2027-09-20', '06:15', '18:58'],
    ['Reykjavik', 64.15, -21.94, 'Atlantic/Reykjavik', '2027-08-20', '05:33', '21:27'],
  ])('in %s on %s', (_, lat, lng, zone, date, sunrise, sunset) => {
    const sun = computeSunTimes(lat, lng, date)
    // Reads "HH:MM" by position, so "04:43" becomes 283; an hour without its leading zero would
    // break it.
    const minutes = (text: string) => Number(text.slice(0, 2)) * 60 + Number(text.slice(3))
    // One minute of difference is allowed either way, as the expected times are rounded to
    // minutes.
    expect(Math.abs(minutes(sunTimeText(sun?.sunrise, zone)) - minutes(sunrise))).toBeLessThanOrEqual(1)
    expect(Math.abs(minutes(sunTimeText(sun?.sunset, zone)) - minutes(sunset))).toBeLessThanOrEqual(1)
  })

  it('says when the sun stays up or down, and nothing for what is no place or day', () => {
    expect(computeSunTimes(78.22, 15.65, '2026-06-21')).toMatchObject({ polar: 'day', sunrise: null })
    expect(computeSunTimes(78.22, 15.65, '2026-12-21')).toMatchObject({ polar: 'night', sunset: null })
    // The day has to be written with leading zeros, and a latitude given as text is refused even
    // where it looks like a number. The cast only gets that past the type checker.
    expect(computeSunTimes(52, 13, '2026-6-21')).toBeNull()
    expect(computeSunTimes('52' as never, 13, '2026-06-21')).toBeNull()
  })
})

it('gives one day of a period another place, and joins the period again when that is taken back', () => {
  const shootingPeriods = [{ id: 'p', start: '2026-02-16', end: '2026-02-20', locationId: 'slip' }]
  const schedule = { prepPeriods: [], shootingPeriods, returnDays: [] }
  const moved = withPlaceOnDay(schedule, '2026-02-19', 'wall')
  expect(moved.shootingPeriods.map(({ start, end, locationId }) => [start, end, locationId])).toEqual([
    ['2026-02-16', '2026-02-18', 'slip'],
    ['2026-02-19', '2026-02-19', 'wall'],
    ['2026-02-20', '2026-02-20', 'slip'],
  ])
  // The three pieces come from one period, so they need ids of their own to stay distinguishable.
  expect(new Set(moved.shootingPeriods.map(({ id }) => id)).size).toBe(3)
  // Compares the whole schedule, so joining must restore the dates as well as the original id 'p',
  // not just the number of periods.
  expect(withPlaceOnDay(moved, '2026-02-19', 'slip')).toEqual(schedule)
})
