import type { StopLocation } from './shootLocations'

/** Opens the place in whatever shows maps: the exact point, else a search for its address. */
export function mapsLink(
  location: Partial<Omit<StopLocation, 'timezone'>> | null | undefined,
): string | null {
  const { coordinates, isPointNearby, address, name } = location ?? {}
  if (coordinates && !isPointNearby) {
    const { lat, lng } = coordinates
    return `https://www.openstreetmap.org/?mlat=${lat}&mlon=${lng}#map=17/${lat}/${lng}`
  }
  const query = (address || name)?.trim()
  return query ? `https://www.openstreetmap.org/search?query=${encodeURIComponent(query)}` : null
}
