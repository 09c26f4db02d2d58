import { preferences } from '@/data/records/preferences'
import { regionOfCountry } from '@/data/time-tracking'
import { getIssuer, useIssuer } from '../companies'
import { getSingle, useSingle } from '../records'

/** Whose public holidays and agreements somebody means: what they have chosen, else those of their business. */
export const getOwnRegion = (): string =>
  getSingle(preferences).calendarRegion || regionOfCountry(getIssuer().countryCode)

export function useOwnRegion(): string {
  const { calendarRegion } = useSingle(preferences)
  const { countryCode } = useIssuer()
  return calendarRegion || regionOfCountry(countryCode)
}
