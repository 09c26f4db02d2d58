import { expect, test } from 'vitest'
import { feedFile } from './feedFile'

test('one record that is out of shape does not hide the others, and titles speak the language of the feed', () => {
  const period = { id: 's', start: '2026-05-04', end: '2026-05-05' }
  const projects = [
    null,
    {
      id: 'a',
      name: 7,
      shootSchedule: { shootingPeriods: 'May', prepPeriods: [null, { start: 5 }] },
      travelDays: {},
    },
    { id: 'p', name: 'Kaltes Ufer', shootSchedule: { shootingPeriods: [period] } },
  ]
  const calendarEvents = [{ id: 'e', title: null, start: {}, notes: 3 }]
  const file = feedFile('Shoots', { language: 'de', timeZone: 'Europe/Berlin' }, { projects, calendarEvents })
  expect(file.match(/^(?:SUMMARY|DTSTART|X-WR-TIMEZONE).*/gm)).toEqual([
    'X-WR-TIMEZONE:Europe/Berlin',
    'DTSTART;VALUE=DATE:20260504',
    'SUMMARY:Kaltes Ufer - Dreh',
  ])
})

test('a schedule of any length makes a feed that can be written', () => {
  const shootingPeriods = Array.from({ length: 30_000 }, (_, place) => {
    const year = String(1 + (place % 9000)).padStart(4, '0')
    return { id: `p${place}`, start: `${year}-01-01`, end: `${year}-12-31` }
  })
  const thisYear = new Date().getFullYear()
  const now = { id: 'now', start: `${thisYear}-07-01`, end: `${thisYear}-07-01` }
  const project = {
    id: 'p',
    name: 'Kaltes Ufer',
    excludeWeekendsFromCalendar: true,
    excludeHolidaysFromCalendar: true,
    shootSchedule: { shootingPeriods: [...shootingPeriods, now] },
  }
  const file = feedFile('Shoots', {}, { projects: [project] })
  expect(file.length).toBeLessThan(10_000_000)
  expect(file).toContain(`DTSTART;VALUE=DATE:${thisYear}0701`)
})
