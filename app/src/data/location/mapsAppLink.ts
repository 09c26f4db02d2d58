import { mapsLink } from './mapsLink'
import type { StopLocation } from './shootLocations'

type Place = Omit<StopLocation, 'timezone'>

/** What a map has to look for: the exact point, else the address. Empty where neither is known. */
export const pointOrAddress = ({ coordinates, isPointNearby, address }: Omit<Place, 'name'>): string =>
  coordinates && !isPointNearby ? `${coordinates.lat},${coordinates.lng}` : address.trim()

const textOf = (place: Place): string => pointOrAddress(place) || place.name.trim()

/** Opens the place in the maps application of this phone; where there is none, on a page. */
export function mapsAppLink(place: Place | null | undefined): string | null {
  const target = place ? encodeURIComponent(textOf(place)) : ''
  if (!target) return null
  const system = typeof navigator === 'undefined' ? '' : navigator.userAgent
  // Each system takes a link of its own, which lets people navigate with the application they chose.
  if (/Android/i.test(system)) return `geo:0,0?q=${target}`
  if (/iPhone|iPad/i.test(system)) return `https://maps.apple.com/?daddr=${target}`
  return mapsLink(place)
}

/** A drive from here through all places in their order; empty for fewer than two. */
export function routeLink(places: readonly Place[]): string {
  const stops = places.map(textOf).filter(Boolean)
  const last = stops.pop()
  if (!last || !stops.length) return ''
  const query = new URLSearchParams({
    api: '1',
    destination: last,
    waypoints: stops.join('|'),
    travelmode: 'driving',
  })
  return `https://www.google.com/maps/dir/?${query}`
}

/** The way from one address to another. */
export function directionsLink(from: string, to: string, travelmode: 'driving' | 'transit'): string {
  const query = new URLSearchParams({ api: '1', origin: from, destination: to, travelmode })
  return `https://www.google.com/maps/dir/?${query}`
}
