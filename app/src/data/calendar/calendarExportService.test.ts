/*
 * Checks the links that open a new event in Google's and Outlook's calendar forms, by reading back
 * their query fields.
 */
import { expect, it } from 'vitest'
import { generateGoogleCalendarUrl, generateOutlookCalendarUrl } from '.'

const fieldsOf = (address: string) => Object.fromEntries(new URL(address).searchParams)

// Whole days end on the day after the last one, so 1 May becomes 2 May; spans with times keep
// their end.
it.each([
  [
    { start: '2026-04-30', end: '2026-05-01' },
    '20260430/20260502',
    { startdt: '2026-04-30', enddt: '2026-05-02', allday: 'true' },
  ],
  [
    { start: '2026-04-30T06:00:00.000Z', end: '2026-04-30T07:30:00.000Z' },
    '20260430T060000Z/20260430T073000Z',
    { startdt: '2026-04-30T06:00:00.000Z', enddt: '2026-04-30T07:30:00.000Z', allday: 'false' },
  ],
])('fills in the forms of other calendars for %j', (span, dates, outlook) => {
  const event = { title: 'Recce & lunch', location: 'Kai 3', ...span }
  expect(fieldsOf(generateGoogleCalendarUrl(event))).toMatchObject({
    text: 'Recce & lunch',
    dates,
    location: 'Kai 3',
  })
  expect(fieldsOf(generateOutlookCalendarUrl(event))).toMatchObject({ subject: 'Recce & lunch', ...outlook })
  // Checked on the raw link, since searchParams would decode a plus sign to a space just the same.
  expect(generateOutlookCalendarUrl(event)).toContain('Recce%20%26%20lunch')
})
