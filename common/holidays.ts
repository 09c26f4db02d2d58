import { dayNumber, toDay, weekdayOf } from './wallTime'

/** The region whose holidays count until somebody chooses another. */
export const defaultRegion = 'de-by'

/** "05-01", or the day in days since 1970; NaN in years that lack it. */
type Rule = string | ((year: number) => number)

/** Easter Sunday of the Gregorian calendar, in days since 1970. */
function easterOf(year: number): number {
  const century = Math.floor(year / 100)
  const moonCorrection = century - Math.floor(century / 4) - Math.floor((8 * century + 13) / 25)
  const moon = ((year % 19) * 19 + moonCorrection + 15) % 30
  const fullMoon = moon - (moon === 29 || (moon === 28 && year % 19 > 10) ? 1 : 0) // days after 21 March
  const day = dayNumber(`${year}-03-21`) + fullMoon
  return day + 7 - weekdayOf(day)
}

const easter =
  (offset: number): Rule =>
  (year) =>
    easterOf(year) + offset

const monday = 1
const wednesday = 3
const thursday = 4

/** The first Monday, Tuesday … from a day of the year on: the third Monday of January is the first from the 15th. */
const weekdayFrom =
  (weekday: number, monthAndDay: string): Rule =>
  (year) => {
    const day = dayNumber(`${year}-${monthAndDay}`)
    return day + ((weekday - weekdayOf(day) + 7) % 7)
  }

const goodFriday = easter(-2)
const easterMonday = easter(1)
const ascension = easter(39)
const whitMonday = easter(50)
const corpusChristi = easter(60)
const lastMondayOfMay = weekdayFrom(monday, '05-25')
const repentanceDay = weekdayFrom(wednesday, '11-16')

/** "01-01 05-01" with the movable days of a country or state. No rule moves a day that falls on a weekend. */
const days = (fixed: string, ...movable: Rule[]): readonly Rule[] => [...fixed.split(' '), ...movable]

const countries: Record<string, readonly Rule[]> = {
  de: days('01-01 05-01 10-03 12-25 12-26', goodFriday, easterMonday, ascension, whitMonday),
  at: days(
    '01-01 01-06 05-01 08-15 10-26 11-01 12-08 12-25 12-26',
    easterMonday,
    ascension,
    whitMonday,
    corpusChristi,
  ),
  ch: days('01-01 05-01 08-01 12-25 12-26', goodFriday, easterMonday, ascension, whitMonday),
  it: days('01-01 01-06 04-25 05-01 06-02 08-15 11-01 12-08 12-25 12-26', easterMonday, (year) =>
    year < 2026 ? Number.NaN : dayNumber(`${year}-10-04`),
  ),
  fr: days('01-01 05-01 05-08 07-14 08-15 11-01 11-11 12-25', easterMonday, ascension, whitMonday),
  es: days('01-01 01-06 05-01 08-15 10-12 11-01 12-06 12-08 12-25', goodFriday),
  uk: days(
    '01-01 12-25 12-26',
    goodFriday,
    easterMonday,
    weekdayFrom(monday, '05-01'),
    lastMondayOfMay,
    weekdayFrom(monday, '08-25'),
  ),
  us: days(
    '01-01 06-19 07-04 11-11 12-25',
    weekdayFrom(monday, '01-15'),
    weekdayFrom(monday, '02-15'),
    lastMondayOfMay,
    weekdayFrom(monday, '09-01'),
    weekdayFrom(monday, '10-08'),
    weekdayFrom(thursday, '11-22'),
  ),
}

/** Holidays of single German states, besides those of the whole country. */
const germanStates: Record<string, readonly Rule[]> = {
  bw: days('01-06 11-01', corpusChristi),
  by: days('01-06 11-01', corpusChristi),
  be: days('03-08'),
  bb: days('10-31'),
  hb: days('10-31'),
  hh: days('10-31'),
  he: [corpusChristi],
  mv: days('03-08 10-31'),
  ni: days('10-31'),
  nw: days('11-01', corpusChristi),
  rp: days('11-01', corpusChristi),
  sl: days('08-15 11-01', corpusChristi),
  sn: days('10-31', repentanceDay),
  st: days('01-06 10-31'),
  sh: days('10-31'),
  th: days('09-20 10-31'),
}

/**
 * The public holidays of a year as days ("2026-05-01"), in their order, as the rules have them. Regions are "de",
 * "de-by" and the other states of Germany, "at", "ch", "it", "fr", "es", "uk" and "us"; others have none.
 */
export function ruledHolidays(year: number, region: string): string[] {
  const [country = '', state = ''] = region.toLowerCase().split('-')
  if (!Object.hasOwn(countries, country) || !(Number.isInteger(year) && year > 1582 && year < 10_000))
    return []
  const ofState = country === 'de' && Object.hasOwn(germanStates, state) ? germanStates[state] : []
  const numbers = [...(countries[country] ?? []), ...(ofState ?? [])].map((rule) =>
    typeof rule === 'string' ? dayNumber(`${year}-${rule}`) : rule(year),
  )
  // In some years two holidays fall on one day, such as Ascension on 1 May 2008.
  return [...new Set(numbers)]
    .filter((day) => !Number.isNaN(day))
    .sort((a, b) => a - b)
    .map(toDay)
}
