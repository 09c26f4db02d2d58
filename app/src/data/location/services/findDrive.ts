import { dayMs } from '@common/wallTime'
import { findPoint } from './findPoint'
import { getTravelTime, lastTravelTime } from './travelTimes'

/**
 * The usual drive between two places, each an address or a point, and when the service said so. It is asked once a day;
 * without an answer the last one stands. Null where there never was one.
 */
export async function findDrive(from: string, to: string) {
  const route = { origin: await findPoint(from), destination: await findPoint(to) }
  const known = lastTravelTime(route)
  if (known && Date.now() - known.at < dayMs) return known
  try {
    const value = await getTravelTime(route)
    return value ? { value, at: Date.now() } : known
  } catch (error) {
    if (known) return known
    throw error
  }
}
