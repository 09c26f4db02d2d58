/*
 * Checks the agenda and the departure reminders at fixed moments and with a chosen device zone.
 * The tests set process.env.TZ before they make a date, since a date string without an offset is
 * read by the clocks of the device. The projects come from shoot(), whose shooting period covers
 * three days while its call sheet names the last two alone. Where a test passes a callOn, that
 * replaces the call from the sheet.
 */
import { afterEach, describe, expect, it } from 'vitest'
import type { Project } from '@/types'
import { buildNextAgenda, buildTodayAgenda, planDepartureReminders } from '.'

const zone = process.env.TZ
afterEach(() => {
  // Assigning undefined to a variable of process.env would store the text "undefined", so an unset
  // zone has to be deleted.
  if (zone === undefined) delete process.env.TZ
  else process.env.TZ = zone
})

const period = { start: '2026-03-28', end: '2026-03-30' }
const shoot = (callTime: string, more: object = {}) =>
  ({
    id: 'p',
    name: 'Dune',
    location: 'Studio 5',
    shootSchedule: { prepPeriods: [], shootingPeriods: [period], returnDays: [] },
    callSheets: [
      {
        id: 's',
        isMultiDay: true,
        selectedDates: ['2026-03-29', '2026-03-30'],
        schedule: { crewCall: callTime },
      },
    ],
    ...more,
  }) as unknown as Project

describe.each(['Europe/Berlin', 'America/Los_Angeles', 'Pacific/Auckland'])('on a device in %s', (device) => {
  it('lists where to be today, with the call by the clocks of the place', () => {
    process.env.TZ = device
    const now = new Date('2026-03-29T05:00') // In Berlin the clocks change on this day.
    const rows = (project: Project) =>
      buildTodayAgenda([project], now).map(({ id, timeText, isAllDay, sortMs }) => [
        id,
        timeText,
        isAllDay,
        new Date(sortMs).getHours(),
      ])
    // The id carries the start of the period, the 28th, though today is the 29th. Hour 6 is by the
    // device's own clocks, as the place names no zone.
    expect(rows(shoot('Call 6:45'))).toEqual([['sched:p:shooting:2026-03-28', 'Call 6:45', false, 6]])
    expect(rows(shoot('TBA'))).toEqual([['sched:p:shooting:2026-03-28', 'TBA', true, 0]])
    const prep = { prepPeriods: [period], shootingPeriods: [], returnDays: [] }
    expect(rows(shoot('06:45', { shootSchedule: prep }))).toEqual([['sched:p:prep:2026-03-28', '', true, 0]])
    // A Sunday that the project leaves out, but somebody wrote a call sheet for it.
    const free = shoot('06:45', { excludeWeekendsFromCalendar: true })
    // Leaving out weekends drops the planned stop, so this one comes from the sheet and has today
    // in its id.
    expect(rows(free)).toEqual([['sched:p:callsheet:2026-03-29', '06:45', false, 6]])
    expect(rows({ ...free, callSheets: [] })).toEqual([])
    expect(rows({ ...free, archived: true })).toEqual([])
    // A wrong year: nobody prepares for 36 years.
    const slip = { prepPeriods: [{ start: '2026-03-02', end: '2062-03-04' }] }
    expect(rows(shoot('', { shootSchedule: slip, callSheets: [] }))).toEqual([])
  })

  it('says when to leave for a call in another zone', () => {
    process.env.TZ = device
    const productionHub = { shootLocations: [{ id: 'l', name: 'Pier', timezone: 'America/New_York' }] }
    const settings = { departureEnabled: true, departureLeadMinutes: 60 }
    const plan = (project: Project, now = '2026-03-28T12:00Z') =>
      planDepartureReminders([project], settings, new Date(now)).map(({ ymd, fireAt, locationLabel }) => [
        ymd,
        fireAt.toISOString(),
        locationLabel,
      ])
    expect(plan(shoot('07:00', { productionHub }))).toEqual([
      ['2026-03-29', '2026-03-29T10:00:00.000Z', 'Pier'],
      ['2026-03-30', '2026-03-30T10:00:00.000Z', 'Pier'],
    ])
    // 07:00 in New York is 11:00Z. One minute before, the reminder is still planned although its
    // time to leave, 10:00Z, has passed; at the call itself it is gone.
    expect(plan(shoot('07:00', { productionHub }), '2026-03-30T10:59Z')).toHaveLength(1)
    expect(plan(shoot('07:00', { productionHub }), '2026-03-30T11:00Z')).toEqual([])
    expect(plan(shoot('07:00', { location: '' }))).toEqual([])
  })
})

it('leads where the call sheet does, on the day that it names', () => {
  process.env.TZ = 'Europe/Berlin'
  const shootLocations = [
    { id: 'depot', name: 'Depot', isPrimary: true },
    { id: 'beach', name: 'Beach', timezone: 'Pacific/Auckland' },
  ]
  const project = shoot('07:00', {
    productionHub: { shootLocations },
    excludeWeekendsFromCalendar: true, // The sheet is for a Sunday, too.
    shootSchedule: {
      prepPeriods: [{ ...period, locationId: 'depot' }],
      shootingPeriods: [{ ...period, locationId: 'beach' }],
    },
  })
  const saturday = new Date('2026-03-28T12:00')
  const next = buildNextAgenda([project], saturday)
  // 07:00 on Sunday in Auckland is 19:00 on Saturday in Berlin, yet the stop bears the day of the
  // place.
  expect(next.map(({ day, location }) => [day, location?.name])).toEqual([['2026-03-29', 'Beach']])
  const leave = planDepartureReminders([project], { departureEnabled: true }, saturday)
  expect(leave.map(({ locationLabel }) => locationLabel)).toEqual(['Beach', 'Beach'])
})

it('reminds whoever is called before the crew in time for their own call', () => {
  process.env.TZ = 'Europe/Berlin'
  const now = new Date('2026-03-28T12:00')
  const callOn = () => '06:15'
  const settings = { departureEnabled: true, departureLeadMinutes: 60 }
  const [first] = planDepartureReminders([shoot('08:00')], settings, now, callOn)
  // 06:15 in Berlin is 04:15Z, as summer time has begun that night, and an hour earlier is 03:15Z.
  // The call of the 28th, also at 06:15, is past by noon.
  expect([first?.callTimeText, first?.fireAt.toISOString()]).toEqual(['06:15', '2026-03-29T03:15:00.000Z'])
  expect(buildNextAgenda([shoot('08:00')], now, callOn)[0]?.timeText).toBe('06:15')
})

it('names a call after midnight as clocks do, in the evening before and in its night', () => {
  process.env.TZ = 'Europe/Berlin'
  // 24:30 on the 29th is half past midnight on the 30th. The other days have no call and give
  // all-day stops, which listAt filters out.
  const callOn = (_project: Project, day: string) => (day === '2026-03-29' ? '24:30' : '')
  const listAt = (time: string) =>
    buildTodayAgenda([shoot('18:00')], new Date(time), callOn)
      .filter(({ isAllDay }) => !isAllDay)
      .map(({ day, timeText, isToday }) => [day, timeText, isToday])
  expect(listAt('2026-03-29T20:00')).toEqual([['2026-03-30', '00:30', false]])
  // Now the stop is found through the day before, whose stops count when they fall on today.
  expect(listAt('2026-03-30T00:10')).toEqual([['2026-03-30', '00:30', true]])
  const settings = { departureEnabled: true }
  const [leave] = planDepartureReminders([shoot('18:00')], settings, new Date('2026-03-29T20:00'), callOn)
  expect(leave?.callTimeText).toBe('00:30')
})
