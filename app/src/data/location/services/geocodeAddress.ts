/*
 * Turns an address into a point with its town and country, from the device's memory or else
 * through the server's proxy. A refusal by the service throws before anything is stored, so the
 * next call asks again.
 */
import { dayMs } from '@common/wallTime'
import { readServiceAnswer } from '@/data/backendClient'
import { isRecord } from '@/shared/utils/plain'
import { text } from '@/shared/utils/shape'
import { createAnswerMemory } from './answerMemory'
import { fetchViaThirdPartyProxy } from './thirdPartyProxy'

export interface GeocodedPlace {
  lat: number
  lng: number
  countryCode: string
  city: string
  state: string
  displayName: string
}

const memory = createAnswerMemory<GeocodedPlace | null>('location.places', 50)

/**
 * Where an address is. Null offline, and where nothing is found. The map is asked about the same one once a day: pages look
 * up by themselves what they show.
 */
export async function geocodeAddress(query: string): Promise<GeocodedPlace | null> {
  // Returns before the memory is touched, so this null is not kept as an answer for the day.
  if (navigator.onLine === false) return null
  const known = memory.get(query)
  // Tests the entry, not its value: a remembered null counts as an answer, too.
  if (known && Date.now() - known.at < dayMs) return known.value
  const found = await lookUp(query)
  memory.set(query, found)
  return found
}

async function lookUp(query: string): Promise<GeocodedPlace | null> {
  const answer = await fetchViaThirdPartyProxy('nominatim', { q: query })
  const places = await readServiceAnswer<unknown>(answer, 'The address could not be looked up')
  const place: unknown = Array.isArray(places) ? places[0] : null
  if (!isRecord(place)) return null
  // A missing field becomes "undefined", which parses to NaN and is refused below, while "0"
  // remains a valid coordinate.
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
