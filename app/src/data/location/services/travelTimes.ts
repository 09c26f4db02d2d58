import { readServiceAnswer } from '@/data/backendClient'
import type { Coordinates } from '../coordinates'
import { createAnswerMemory } from './answerMemory'

export interface TravelTime {
  durationMinutes: number
  distanceKm: number
}

export interface Route {
  origin?: Coordinates | null | undefined
  destination?: Coordinates | null | undefined
}

const mostRoutes = 200
const cache = new Map<string, TravelTime>()
const memory = createAnswerMemory<TravelTime>('location.travelTimes', 50)

const point = ({ lat, lng }: Coordinates) => `${lat},${lng}`
const keyOf = ({ origin, destination }: Route) =>
  origin && destination ? `${point(origin)}:${point(destination)}` : null

/** How long the drive usually takes, without live traffic. Null offline, without two places, and without a road. */
export async function getTravelTime({ origin, destination }: Route): Promise<TravelTime | null> {
  const key = keyOf({ origin, destination })
  if (!key || navigator.onLine === false) return null
  const known = cache.get(key)
  if (known) return known
  const message = 'Failed to fetch travel time'
  const { fetchFunction } = await import('@/data/auth') // only who asks needs accounts
  const response = await fetchFunction('travel-time', { body: { origin, destination } })
  const answer = await readServiceAnswer<Partial<TravelTime> & { error?: string }>(response, message)
  if (answer.error) throw new Error(answer.error)
  const { durationMinutes, distanceKm = 0 } = answer
  if (durationMinutes === undefined) return null
  const oldest = cache.keys().next().value
  if (cache.size >= mostRoutes && oldest !== undefined) cache.delete(oldest)
  const time = { durationMinutes, distanceKm }
  cache.set(key, time)
  memory.set(key, time)
  return time
}

/** What the service said last about this drive, and when: for a device without a network. */
export function lastTravelTime(route: Route) {
  const key = keyOf(route)
  return key ? memory.get(key) : null
}

/** "45 min" or "1h 35m". */
export function formatTravelDuration(minutes: number): string {
  if (!Number.isFinite(minutes)) return ''
  const whole = Math.round(minutes)
  return whole < 60 ? `${whole} min` : `${Math.floor(whole / 60)}h ${whole % 60}m`
}
