import { expect, it } from 'vitest'
import { type TimesheetProject, timesheetProjects } from '@/data/records/timesheetProjects'
import { addRecord, getRecord } from '../records'
import { setPreferences } from '../state'
import { getOwnRegion, giveHolidays } from '.'

it.each([
  ['of its person', {}, 'DE', 'DE-BY'],
  ['that it names already', { conditions: { holidayState: 'DE-HH' } }, 'DE', 'DE-HH'],
  ['of its agreement, where that is another country’s', { agreementId: 'kv-filmberufe-2025' }, 'AT', null],
])('gives a timesheet without a country the holidays %s', (_, fields, country, holidayState) => {
  setPreferences({ calendarRegion: 'de-by' })
  const sheet = addRecord(timesheetProjects, fields as Partial<TimesheetProject>)
  giveHolidays(sheet)
  expect(getRecord(timesheetProjects, sheet.id)).toMatchObject({ country, conditions: { holidayState } })
})

it.each([
  [{ impressum: { city: 'Wien', countryCode: 'AT' } }, 'at'],
  [{ impressum: { city: 'Wien', countryCode: 'AT' }, calendarRegion: 'de-by' }, 'de-by'],
  [{ impressum: { city: 'London', countryCode: 'GB' } }, 'uk'],
  [{ impressum: { city: 'Kiel', countryCode: 'DE' } }, 'de-by'],
  [{ impressum: { city: 'Oslo', countryCode: 'NO' } }, 'de-by'],
])('knows of %j that its holidays are those of %s', (preferences, region) => {
  setPreferences({ calendarRegion: '', ...preferences })
  expect(getOwnRegion()).toBe(region)
})
