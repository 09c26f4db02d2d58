import { type FoundRates, matchForeignRateLocation, type SpesenTrip, unratedPlaces } from '@/data/billing'
import { geocodeAddress } from '@/data/location/services/geocodeAddress'
import { reportWarn } from '@/shared/services/logger'

/**
 * Whose per diems count at a place that somebody typed. Null where nothing is found: then people choose by hand. Undefined
 * where nobody could be asked, as without a network.
 */
export async function findRates(place: string): Promise<FoundRates | null | undefined> {
  if (!place.trim()) return null
  if (navigator.onLine === false) return undefined
  try {
    const found = await geocodeAddress(place)
    if (!found) return null
    if (found.countryCode.toUpperCase() === 'DE') return { country: 'DE', city: '' }
    const { country, city } = matchForeignRateLocation(found)
    return country ? { country, city } : null
  } catch (error) {
    reportWarn({ message: 'The rates of a place could not be looked up', error, source: 'findRates' })
    return undefined
  }
}

/** The rates of all places of a trip that have none yet. Incomplete where somebody has to ask again later. */
export async function findTripRates(trip: SpesenTrip) {
  const found = new Map<string, FoundRates>()
  for (const place of unratedPlaces(trip)) {
    const rates = await findRates(place)
    // Whoever gives no answer, or has too many questions, is left alone with the other places.
    if (rates === undefined) return { found, isComplete: false }
    if (rates) found.set(place, rates)
  }
  return { found, isComplete: true }
}
