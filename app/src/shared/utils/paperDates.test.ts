/*
 * Checks how moments, days and periods are written in each language, and that a change of time
 * zone leaves the days alone.
 */
import { afterEach, expect, it } from 'vitest'
import { formatPdfDate, formatPdfPeriod, momentForCustomer } from './paperDates'

it.each([
  ['en', '2 April 2026, 18:05'],
  ['de', '2.4.2026, 18:05'],
])('writes a moment so that nobody takes its day for a month (%s)', (language, text) => {
  expect(momentForCustomer('2026-04-02T18:05', language)).toBe(text)
})

const home = process.env.TZ
// The time zone belongs to the whole process, so it is put back after each test. An unset one must
// be deleted: assigning undefined would store the text "undefined".
afterEach(() => {
  if (home === undefined) delete process.env.TZ
  else process.env.TZ = home
})

it('keeps the days of papers on a device that has flown from Los Angeles to London', () => {
  const write = () => [
    formatPdfDate('2027-01-05', 'de'),
    formatPdfPeriod({ start: '2027-01-05', end: '2027-01-06' }, 'de'),
  ]
  process.env.TZ = 'America/Los_Angeles'
  // This call also fills the module's store of formats, so the one made under Los Angeles time is
  // used again under London time.
  const before = write()
  expect(before[0]).toBe('5. Januar 2027')
  process.env.TZ = 'Europe/London'
  expect(write()).toEqual(before)
})
