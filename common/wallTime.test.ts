/*
 * Checks how times are read, written and counted, and how a wall time becomes a moment and back.
 * The conversions run on pretended devices by setting process.env.TZ, since a named zone must give
 * the same answer wherever the device is. The rows gather around clock changes, where a time can
 * be skipped or come twice.
 */
import { afterEach, describe, expect, it } from 'vitest'
import { timeAfter } from './timeAfter'
import {
  dayNumber,
  instantAt,
  minutesBetween,
  readTime,
  timeText,
  toDay,
  wallTimeOf,
  weekdayOf,
} from './wallTime'

const deviceZone = process.env.TZ
afterEach(() => {
  // Assigning undefined would store the text "undefined" as the zone, so a variable that was unset
  // has to be deleted.
  if (deviceZone === undefined) delete process.env.TZ
  else process.env.TZ = deviceZone
})

describe.each(['Europe/Berlin', 'America/Los_Angeles', 'Pacific/Auckland'])('on a device in %s', (device) => {
  // At 02:30 on 29 March Berlin's clocks skip the hour, so neither offset fits; the earlier one,
  // +1 h, gives 01:30Z, which shows as 03:30. On 25 October 02:30 comes twice, and the earlier
  // moment, 00:30Z, counts.
  it.each([
    // [place, day, time, moment, what its clocks then show, if not the same]
    ['Europe/Berlin', '2026-01-15', '06:45', '2026-01-15T05:45:00Z'],
    ['Europe/Berlin', '2026-07-15', '06:45', '2026-07-15T04:45:00Z'],
    ['Europe/Berlin', '2026-03-29', '00:00', '2026-03-28T23:00:00Z'],
    ['Europe/Berlin', '2026-03-29', '01:59', '2026-03-29T00:59:00Z'],
    ['Europe/Berlin', '2026-03-29', '02:30', '2026-03-29T01:30:00Z', '2026-03-29 03:30'],
    ['Europe/Berlin', '2026-03-29', '03:00', '2026-03-29T01:00:00Z'],
    ['Europe/Berlin', '2026-10-25', '02:30', '2026-10-25T00:30:00Z'],
    ['Europe/Berlin', '2026-10-25', '03:00', '2026-10-25T02:00:00Z'],
    ['Europe/Berlin', '2026-03-28', '27:30', '2026-03-29T01:30:00Z', '2026-03-29 03:30'],
    ['Europe/Berlin', '2026-12-31', '25:00', '2027-01-01T00:00:00Z', '2027-01-01 01:00'],
    ['America/New_York', '2026-03-08', '02:15', '2026-03-08T07:15:00Z', '2026-03-08 03:15'],
    ['America/New_York', '2026-11-01', '01:15', '2026-11-01T05:15:00Z'],
    ['America/Sao_Paulo', '2018-11-04', '00:00', '2018-11-04T03:00:00Z', '2018-11-04 01:00'],
    ['Australia/Lord_Howe', '2026-10-04', '02:15', '2026-10-03T15:45:00Z', '2026-10-04 02:45'],
    ['Pacific/Auckland', '2026-04-05', '02:30', '2026-04-04T13:30:00Z'],
    ['Asia/Kathmandu', '2026-02-28', '24:00', '2026-02-28T18:15:00Z', '2026-03-01 00:00'],
  ])('finds the moment in %s on %s at %s', (zone, day, time, moment, shown = `${day} ${time}`) => {
    process.env.TZ = device
    // A time that can't be read becomes NaN, for which instantAt gives null, so the row fails at
    // the next check.
    const minutes = readTime(time, { nextDay: true }) ?? Number.NaN
    const instant = instantAt(day, minutes, zone)
    expect(instant?.toISOString()).toBe(moment.replace('Z', '.000Z'))
    const wall = wallTimeOf(new Date(moment), zone)
    expect(`${wall.day} ${timeText(wall.time)}`).toBe(shown)

    process.env.TZ = zone // A device at that place agrees, without being told the zone.
    // Without a zone the offset comes from Date instead of an Intl format, so this holds the two
    // ways against each other.
    expect(instantAt(day, minutes)).toEqual(instant)
    expect(wallTimeOf(new Date(moment))).toEqual(wall)
  })

  // Days are counted in UTC, where each has 24 hours; local days of 23 or 25 hours would upset the
  // count.
  it('counts days without skipping or doubling one', () => {
    process.env.TZ = device
    const first = dayNumber('2026-01-01')
    const days = Array.from({ length: 365 }, (_, index) => toDay(first + index))
    expect(new Set(days).size).toBe(365)
    expect(days.at(-1)).toBe('2026-12-31')
    expect(weekdayOf(dayNumber('2026-03-29'))).toBe(0)
  })
})

// The first three rows start at 22:00 on the eve of any change: 22 + 6 is 28:00, one hour more
// when clocks go forward, one less when they go back. For 30 February there is no moment, so the
// plain sum stands.
it.each([
  ['an ordinary night', 'Europe/Berlin', '2026-05-01', '28:00'],
  ['the night in which clocks go forward', 'Europe/Berlin', '2026-03-28', '29:00'],
  ['the night in which they go back', 'Europe/Berlin', '2026-10-24', '27:00'],
  ['a place where they change by half an hour', 'Australia/Lord_Howe', '2026-04-04', '27:30'],
  ['a day that does not exist', 'Europe/Berlin', '2026-02-30', '28:00'],
])('knows what clocks show six hours after 22:00 on %s', (_, zone, day, expected) => {
  expect(timeText(timeAfter(day, 22 * 60, 360, zone))).toBe(expected)
})

it('takes the clocks of the device where a zone is unknown, and no day that does not exist', () => {
  // Intl refuses the unknown zone, and the offset of the device is used instead.
  expect(instantAt('2026-05-01', 600, 'Mars/Olympus')).toEqual(instantAt('2026-05-01', 600))
  expect(instantAt('2026-02-30', 600, 'Europe/Berlin')).toBeNull()
  expect(instantAt('2026-05-01', Number.NaN)).toBeNull()
})

// "12:15 am Tor" stays at noon, because "am" after a space means morning only where the text ends
// with it. 24:00 and a bare 7 need the options tested below.
it.each([
  ['06:45', 405],
  ['Call 6.45, please', 405],
  ['0:00', 0],
  ['23:59', 1439],
  ['Call 7:30 PM', 1170],
  ['7:30P', 1170],
  ['12:15 a.m.', 15],
  ['12:15 am Tor', 735],
  ['12:15 pm', 735],
  ['24:00', null],
  ['12:60', null],
  ['TBA', null],
  ['7', null],
  [7, null],
])('reads %j as %j minutes', (text, minutes) => {
  expect(readTime(text)).toBe(minutes)
})

it('reads bare hours and hours of the next day where they are meant', () => {
  expect(readTime(' 7 ', { bareHour: true })).toBe(420)
  // A bare hour counts only when nothing else is in the text.
  expect(readTime('7 to 9', { bareHour: true })).toBeNull()
  expect(readTime('27:30', { nextDay: true })).toBe(1650)
})

it('counts and writes a night over midnight', () => {
  // 3:30 lies before 20:00 and so gets 1440 minutes added: 210 + 1440 - 1200 = 450. Written as
  // 27:30 it needs no such step. Equal times are 0 minutes apart, not a whole day.
  expect(minutesBetween(20 * 60, 3.5 * 60)).toBe(450)
  expect(minutesBetween(20 * 60, 27.5 * 60)).toBe(450)
  expect(minutesBetween(480, 480)).toBe(0)
  // With clock, times wrap into one day from both sides: 1500 becomes 60, and -30 becomes 1410.
  expect([
    timeText(405),
    timeText(1500),
    timeText(1500, { clock: true }),
    timeText(-30, { clock: true }),
  ]).toEqual(['06:45', '25:00', '01:00', '23:30'])
})
