import { expect, it, vi } from 'vitest'
import { fetchViaThirdPartyProxy } from '@/data/location/services/thirdPartyProxy'
import { buildHolidaySet, getRegionHolidays, holidaysOfSheet } from '.'
import { keepOfficialHolidays } from './officialHolidays'
import { fetchOfficialHolidays, holidaysOfRegion } from './services/fetchOfficialHolidays'

vi.mock('@/data/location/services/thirdPartyProxy')

const shortList = (year: number, region?: string) =>
  getRegionHolidays(year, region)
    .map((day) => day.slice(5))
    .join(' ')

it.each([
  [2025, 'de', '01-01 04-18 04-21 05-01 05-29 06-09 10-03 12-25 12-26'],
  [2024, 'de', '01-01 03-29 04-01 05-01 05-09 05-20 10-03 12-25 12-26'],
  [2008, 'de', '01-01 03-21 03-24 05-01 05-12 10-03 12-25 12-26'], // Ascension on 1 May
  [2025, 'de-by', '01-01 01-06 04-18 04-21 05-01 05-29 06-09 06-19 10-03 11-01 12-25 12-26'],
  [2026, 'de-sn', '01-01 04-03 04-06 05-01 05-14 05-25 10-03 10-31 11-18 12-25 12-26'],
  [2022, 'de-sn', '01-01 04-15 04-18 05-01 05-26 06-06 10-03 10-31 11-16 12-25 12-26'],
  [2026, 'de-th', '01-01 04-03 04-06 05-01 05-14 05-25 09-20 10-03 10-31 12-25 12-26'],
  [2038, 'at', '01-01 01-06 04-26 05-01 06-03 06-14 06-24 08-15 10-26 11-01 12-08 12-25 12-26'], // latest Easter
  [2026, 'ch', '01-01 04-03 04-06 05-01 05-14 05-25 08-01 12-25 12-26'],
  [2026, 'fr', '01-01 04-06 05-01 05-08 05-14 05-25 07-14 08-15 11-01 11-11 12-25'],
  [2026, 'uk', '01-01 04-03 04-06 05-04 05-25 08-31 12-25 12-26'],
  [2026, 'us', '01-01 01-19 02-16 05-25 06-19 07-04 09-07 10-12 11-11 11-26 12-25'],
  [2025, 'it', '01-01 01-06 04-21 04-25 05-01 06-02 08-15 11-01 12-08 12-25 12-26'],
  [2027, 'it', '01-01 01-06 03-29 04-25 05-01 06-02 08-15 10-04 11-01 12-08 12-25 12-26'],
  [2026, 'es', '01-01 01-06 04-03 05-01 08-15 10-12 11-01 12-06 12-08 12-25'],
  [2026, 'nl', ''],
  [Number.NaN, 'de', ''],
])('knows the holidays of %d in "%s"', (year, region, days) => {
  expect(shortList(year, region)).toBe(days)
})

it('prices days by the same holidays as the calendar shows', () => {
  expect([...buildHolidaySet('DE', 2026, 'DE-BY')]).toEqual(getRegionHolidays(2026))
  expect([...buildHolidaySet('GB', 2026)]).toEqual(getRegionHolidays(2026, 'uk'))
  expect([...buildHolidaySet('AT', 2026, 'AT-9')]).toEqual(getRegionHolidays(2026, 'at'))
  expect(buildHolidaySet('NL', 2026).size).toBe(0)
})

it('takes the official list of a year for calendar and pay, without the days of single towns', () => {
  const berlin = { id: 's', country: 'DE', conditions: { holidayState: 'DE-BE' } }
  expect(holidaysOfSheet(berlin).has('2025-05-08')).toBe(false)
  const published = [
    { date: '2025-05-01', regions: null },
    { date: '2025-05-08', regions: ['DE-BE'] },
    { date: '2025-08-08', regions: ['DE-BY-AU'] },
  ]
  const days = holidaysOfRegion(published, 2025, 'de-be')
  expect(days).toEqual(['2025-05-01', '2025-05-08'])
  keepOfficialHolidays(2025, 'de-be', days)
  expect(getRegionHolidays(2025, 'de-be')).toEqual(days)
  expect(holidaysOfSheet(berlin).has('2025-05-08')).toBe(true)
  // What all regions of a country keep is not all that people there call a holiday.
  expect(holidaysOfRegion([{ date: '2026-08-01', regions: null }], 2026, 'ch')).toContain('2026-04-03')
  expect(holidaysOfRegion([], 2026, 'ch')).toEqual([])
})

it('stays with the rules where the official list came by half', async () => {
  vi.stubGlobal('navigator', { onLine: true })
  const days = getRegionHolidays(2031, 'de-by')
  const answer = (dates: string[]) => Response.json(dates.map((date) => ({ date, regions: null })))
  vi.mocked(fetchViaThirdPartyProxy).mockResolvedValueOnce(answer(days.slice(0, 3)))
  await fetchOfficialHolidays(2031, 'de-by')
  expect(getRegionHolidays(2031, 'de-by')).toEqual(days)
  vi.mocked(fetchViaThirdPartyProxy).mockResolvedValueOnce(
    answer(['2032-05-08', ...getRegionHolidays(2032, 'de-by')]),
  )
  await fetchOfficialHolidays(2032, 'de-by')
  expect(getRegionHolidays(2032, 'de-by')).toContain('2032-05-08')
})
