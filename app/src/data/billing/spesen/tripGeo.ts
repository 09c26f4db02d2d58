import { dayNumber, readTime, wallTimeOf } from '@common/wallTime'
import { distanceBetween } from '@/data/location'
import { type ForeignRateCard, foreignCardOf, otherNamesOf } from './rateCards'
import type { SpesenSettings } from './spesenAutomationSettings'
import type { SpesenTrip } from './spesenTrip'

/** Nobody is back before that; they are still packing. */
const graceMinutes = 180

export interface HomeProximity {
  evaluated: boolean
  withinHome: boolean
  distanceKm: number | null
  shouldEnd: boolean
}

/** Whether a single reading of the device's place ends the trip. Its start is what the clocks there showed. */
export function evaluateTripHomeProximity({
  trip,
  settings,
  sample,
  nowIso,
}: {
  trip: SpesenTrip | null
  settings: SpesenSettings
  sample: { latitude: number; longitude: number } | null
  nowIso: string
}): HomeProximity {
  const unknown = { evaluated: false, withinHome: false, distanceKm: null, shouldEnd: false }
  const { useLocation, homeBase, homeRadiusKm } = settings
  if (trip?.status !== 'open' || !useLocation || !homeBase || !sample) return unknown
  const { latitude, longitude } = sample
  if (!Number.isFinite(latitude) || !Number.isFinite(longitude)) return unknown
  const now = wallTimeOf(new Date(nowIso))
  const away =
    (dayNumber(now.day) - dayNumber(trip.startDate)) * 1440 + now.time - (readTime(trip.startTime) ?? 0)
  if (!(away >= graceMinutes)) return unknown
  const distanceKm = distanceBetween(homeBase, { lat: latitude, lng: longitude })
  const withinHome = distanceKm <= homeRadiusKm
  return { evaluated: true, withinHome, distanceKm, shouldEnd: withinHome }
}

const plain = (name = '') =>
  name
    .normalize('NFKD')
    .replace(/\p{M}/gu, '')
    .toLowerCase()
    .replace(/[^\p{L}\d]+/gu, ' ')
    .trim()

/** Official lists name some regions of Spain after their largest city. */
const spanishRegions: Readonly<Record<string, string>> = {
  catalonia: 'barcelona',
  cataluna: 'barcelona',
  catalunya: 'barcelona',
  'comunidad de madrid': 'madrid',
  'canary islands': 'kanarische inseln',
  canarias: 'kanarische inseln',
  'balearic islands': 'palma de mallorca',
  'illes balears': 'palma de mallorca',
}

export interface RateLocation {
  country: string | null
  city: string
  matched: boolean
}

/** The country and city of the rates that hold at a place. */
export function matchForeignRateLocation(
  { countryCode, city, state }: { countryCode?: string; city?: string; state?: string },
  card: ForeignRateCard = foreignCardOf(new Date().getFullYear()),
): RateLocation {
  const country = (countryCode ?? '').trim().toUpperCase()
  const place = Object.hasOwn(card.countries, country) ? card.countries[country] : undefined
  if (!place) return { country: null, city: '', matched: false }
  const cities = Object.keys(place.cities ?? {})
  const find = (name: string) =>
    cities.find((candidate) => [candidate, ...otherNamesOf(candidate)].some((known) => plain(known) === name))
  const region = country === 'ES' ? find(spanishRegions[plain(state)] ?? plain(state)) : undefined
  return { country, city: (city && find(plain(city))) || region || '', matched: true }
}
