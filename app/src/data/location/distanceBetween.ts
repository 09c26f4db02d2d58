/*
 * Applies the haversine formula to a sphere of radius 6371 km, taking degrees; one degree of
 * latitude comes to about 111.2 km.
 */
import type { Coordinates } from './coordinates'

const earthRadius = 6371
const radians = Math.PI / 180

/** Kilometres in a straight line. */
export function distanceBetween(one: Coordinates, other: Coordinates): number {
  const north = (other.lat - one.lat) * radians
  const east = (other.lng - one.lng) * radians
  const half =
    Math.sin(north / 2) ** 2 +
    Math.cos(one.lat * radians) * Math.cos(other.lat * radians) * Math.sin(east / 2) ** 2
  return 2 * earthRadius * Math.asin(Math.sqrt(half))
}
