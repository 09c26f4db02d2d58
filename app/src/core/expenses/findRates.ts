import { matchForeignRateLocation } from '@/data/billing'
import { geocodeAddress } from '@/data/location/services/geocodeAddress'
import { reportWarn } from '@/shared/services/logger'

/**
 * Whose per diems count at a place that somebody typed. Null without a network, and where nothing is found: then people
 * choose by hand.
 */
export async function findRates(place: string): Promise<{ country: string; city: string } | null> {
  if (!place.trim()) return null
  try {
    const found = await geocodeAddress(place)
    if (!found) return null
    if (found.countryCode.toUpperCase() === 'DE') return { country: 'DE', city: '' }
    const { country, city } = matchForeignRateLocation(found)
    return country ? { country, city } : null
  } catch (error) {
    reportWarn({ message: 'The rates of a place could not be looked up', error, source: 'findRates' })
    return null
  }
}
