import { readServiceAnswer } from '@/data/backendClient'
import { isRecord } from '@/shared/utils/plain'
import { text } from '@/shared/utils/shape'
import { fetchViaThirdPartyProxy } from './thirdPartyProxy'

export interface GeocodedPlace {
  lat: number
  lng: number
  countryCode: string
  city: string
  state: string
  displayName: string
}

/** Where an address is. Null offline, and where nothing is found. */
export async function geocodeAddress(query: string): Promise<GeocodedPlace | null> {
  if (navigator.onLine === false) return null
  const answer = await fetchViaThirdPartyProxy('nominatim', { q: query })
  const places = await readServiceAnswer<unknown>(answer, 'The address could not be looked up')
  const place: unknown = Array.isArray(places) ? places[0] : null
  if (!isRecord(place)) return null
  const lat = Number.parseFloat(String(place.lat))
  const lng = Number.parseFloat(String(place.lon))
  if (!Number.isFinite(lat) || !Number.isFinite(lng)) return null
  return {
    lat,
    lng,
    countryCode: text(place.country_code),
    city: text(place.city),
    state: text(place.state),
    displayName: text(place.display_name),
  }
}
