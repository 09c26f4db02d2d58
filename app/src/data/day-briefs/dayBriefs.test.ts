/*
 * Checks the order of stops, the drives, the phase of a day and the warnings, all through the
 * index of the folder. Most cases spread one shared brief and change only the fields they are
 * about, so a new time or place in it shifts many expectations at once.
 */
import { describe, expect, it, test } from 'vitest'
import type { ShootDayBrief } from '@/data/records/project-sections/shootDayBriefs'
import {
  buildBreakfastWarnings,
  buildShootDayRoutes,
  buildWeatherWarnings,
  computeShootDayPhase,
  mergeShootDayWarnings,
  orderBriefStops,
} from '.'

/**
 * The second row means the first place again, in other words and case, and no row names the shed.
 * The hotel's name would match the pattern for rubber boots, but only locations are searched for
 * terrain.
 */
const brief: ShootDayBrief = {
  id: 'b',
  date: '2027-03-01',
  crewCall: '07:00',
  locations: [
    { id: 'slip', name: 'Slipway', address: 'Deich 4' },
    { id: 'shed', name: 'Boat shed', address: 'Hafen 1' },
  ],
  timeline: [
    { id: '1', time: '07:00', label: 'Call', locationName: 'Slipway' },
    { id: '2', time: '14:30', label: 'Move', locationName: 'the old SLIPWAY' },
  ],
  hotels: [{ id: 'h', name: 'Hotel Watt', address: 'Markt 2', breakfastStart: '06:30' }],
  contacts: [],
  customInfos: [],
}
const ids = (warnings: { id: string; severity: string }[]) =>
  warnings.map((one) => `${one.severity} ${one.id}`)

// A matched place leaves the list, so the row of 14:30 finds no slipway any more and is skipped.
test('a place that two rows name counts for the first; one that none names comes last', () => {
  const stops = orderBriefStops(brief).map(({ location, departTime }) => [location.id, departTime])
  expect(stops).toEqual([
    ['slip', '07:00'],
    ['shed', ''],
  ])
  // The drive from the hotel takes the crew call, and 07:00 lies between 06:00 and 10:00. The move
  // has no time and so no rush hour.
  const legs = buildShootDayRoutes(brief)
  expect(
    legs.map(({ kind, fromQuery, toLabel, departTime, rushHour }) => [
      kind,
      fromQuery,
      toLabel,
      departTime,
      rushHour,
    ]),
  ).toEqual([
    ['hotel', 'Markt 2', 'Slipway', '07:00', true],
    ['move', 'Deich 4', 'Boat shed', '', false],
  ])
  // A hotel with neither name nor address gives an empty query, so no drive starts there.
  expect(buildShootDayRoutes({ ...brief, hotels: [{ id: 'h' }] }).map(({ kind }) => kind)).toEqual(['move'])
})

// A date and time without a zone is read as local time, so these cases hold in any time zone of
// the machine.
test.each([
  ['2027-03-01T05:00', 'before', undefined, '1', 'slip'],
  ['2027-03-01T09:00', 'during', '1', '2', 'slip'],
  ['2027-03-01T19:00', 'after', '2', undefined, undefined],
  ['2027-03-02T09:00', null, undefined, undefined, undefined],
])('at %s the day is at %s', (now, phase, current, next, place) => {
  const state = computeShootDayPhase(brief, new Date(now))
  expect([state.phase, state.currentItem?.id, state.nextItem?.id, state.nextLocation?.location.id]).toEqual([
    phase,
    current,
    next,
    place,
  ])
})

// The rows after midnight belong to the morning of 2 March, though the brief is dated 1 March. At
// 05:30, past the last row, the phase expected is null and not 'after'.
test.each([
  ['2027-03-01T12:00', 'before', undefined, 'call'],
  ['2027-03-01T23:30', 'during', 'dinner', 'move'],
  ['2027-03-02T01:30', 'during', 'dinner', 'move'],
  ['2027-03-02T03:00', 'during', 'move', 'wrap'],
  ['2027-03-02T05:30', null, undefined, undefined],
])('at %s a night shoot is at %s', (now, phase, current, next) => {
  const times = { call: '18:00', dinner: '23:00', move: '02:00', wrap: '05:00' }
  const timeline = Object.entries(times).map(([id, time]) => ({ id, time, label: id }))
  const state = computeShootDayPhase({ ...brief, crewCall: '18:00', timeline }, new Date(now))
  expect([state.phase, state.currentItem?.id, state.nextItem?.id]).toEqual([phase, current, next])
})

describe('warnings', () => {
  // Gives no warning by itself, so whatever a case expects comes from its change.
  const day = { weathercode: 2, tempMin: 10, tempMax: 15, precipitation: 0, windMax: 10 }
  // Wind of 35 stays below the limit of 40, and 31 degrees ask for no sunscreen under code 95,
  // which lies outside 0 to 3.
  it.each([
    [{ precipitation: 9 }, ['warn rainGear']],
    [{ precipitation: 3 }, ['info rainGear']],
    [{ tempMin: -3 }, ['warn iceRisk', 'info coldGear']],
    [{ windMax: 35 }, []],
    [{ weathercode: 95, tempMax: 31 }, ['warn thunderstorm']],
    [{ tempMin: Number.NaN, windMax: null, weathercode: undefined }, []],
  ])('%j gives %j', (change, expected) =>
    expect(ids(buildWeatherWarnings({ day: { ...day, ...change } as never }))).toEqual(expected),
  )

  // The gaps are 30, 0 and 60 minutes against a limit of 45; "late" is no time, so that hotel
  // drops out.
  it.each([
    ['06:30', ['info breakfastTight']],
    ['07:00', ['warn breakfastAfterCall']],
    ['06:00', []],
    ['late', []],
  ])('breakfast at %s before a call at 07:00 gives %j', (breakfastStart, expected) =>
    expect(ids(buildBreakfastWarnings({ ...brief, hotels: [{ id: 'h', breakfastStart }] }))).toEqual(
      expected,
    ),
  )

  it('names each once, at its worst, and none for a set indoors', () => {
    // The keys are addresses because mapQueryOf prefers them to names.
    const wet = { 'Deich 4': { ...day, precipitation: 3 }, 'Hafen 1': { ...day, precipitation: 9 } }
    expect(ids(mergeShootDayWarnings(brief, wet))).toEqual(['warn rainGear', 'info breakfastTight'])
    // The list ends up empty because the merge drops indoorDay and this brief has no hotels.
    const indoors = brief.locations.map((location) => ({ ...location, indoor: true }))
    const storm = { 'Deich 4': { ...day, weathercode: 95 } }
    expect(ids(mergeShootDayWarnings({ locations: indoors }, storm))).toEqual([])
  })
})
