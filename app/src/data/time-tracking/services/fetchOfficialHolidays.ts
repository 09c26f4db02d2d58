import { ruledHolidays } from '@common/holidays'
import { isDay } from '@common/wallTime'
import { readServiceAnswer } from '@/data/backendClient'
import { fetchViaThirdPartyProxy } from '@/data/location/services/thirdPartyProxy'
import { reportWarn } from '@/shared/services/logger'
import { keepOfficialHolidays } from '../officialHolidays'

interface PublishedDay {
  date?: string
  /** "DE-BY"; null where the whole country keeps the day. */
  regions: (string | undefined)[] | null
}

/** The holidays of a region out of those of its country. Days that only some towns keep don't count. */
export function holidaysOfRegion(published: readonly PublishedDay[], year: number, region: string): string[] {
  const state = region.includes('-') ? region.toUpperCase() : null
  const days = published
    .filter(({ regions }) => !regions || (state !== null && regions.includes(state)))
    .flatMap(({ date }) => (isDay(date) ? [date] : []))
  if (!days.length) return []
  // The list of a whole country names only what each of its regions keeps.
  return [...new Set(state ? days : [...days, ...ruledHolidays(year, region)])].sort()
}

/** Countries whose holidays are published; others publish none there. */
const publishing = ['de', 'at', 'ch', 'fr', 'it', 'es']
const asked = new Set<string>()

/** Asks once for each visit. Without an answer the rules stay in force. */
export async function fetchOfficialHolidays(year: number, region: string): Promise<void> {
  const key = `${year} ${region}`
  const [country = ''] = region.split('-')
  if (asked.has(key) || !publishing.includes(country) || navigator.onLine === false) return
  asked.add(key)
  try {
    const response = await fetchViaThirdPartyProxy('openholidays', {
      country: country.toUpperCase(),
      year: String(year),
    })
    const published = await readServiceAnswer<PublishedDay[]>(response, 'The holidays could not be fetched')
    const days = holidaysOfRegion(published, year, region)
    // Half a list would make working days of holidays, and pay them as such.
    if (days.length && days.length * 2 >= ruledHolidays(year, region).length)
      keepOfficialHolidays(year, region, days)
  } catch (error) {
    reportWarn({ message: 'The rules for holidays stay in force', error, source: 'fetchOfficialHolidays' })
  }
}
