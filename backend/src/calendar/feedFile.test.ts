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
