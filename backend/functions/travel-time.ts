import { type Admits, type EdgeFunction, readInput, refuse } from '../src/functions/edgeFunction'
import { askOutside } from '../src/functions/outsideServices'

export const admits: Admits = 'anybody'

/** A point as the service wants it: east first. */
function readPoint(value: unknown): [lng: number, lat: number] | null {
  const { lat, lng } = (value ?? {}) as { lat?: unknown; lng?: unknown }
  if (typeof lat !== 'number' || typeof lng !== 'number') return null
  return Math.abs(lat) <= 90 && Math.abs(lng) <= 180 ? [lng, lat] : null
}

/** The service finds no road near one of the places, or none between them. */
const noRoad = [2009, 2010]

interface Directions {
  routes?: { summary?: { duration?: unknown; distance?: unknown } }[]
  error?: { code?: unknown }
}

/** The drive, empty where no road leads there. */
function readDrive(body: unknown): { durationMinutes?: number; distanceKm?: number } | undefined {
  const { routes, error } = (body ?? {}) as Directions
  if (noRoad.includes(Number(error?.code))) return {}
  const { duration, distance } = (Array.isArray(routes) && routes[0]?.summary) || {}
  if (typeof duration !== 'number') return undefined
  return {
    durationMinutes: Math.round(duration / 60),
    distanceKm: Math.round(Number(distance ?? 0) / 100) / 10,
  }
}

/** How long a drive takes without traffic: {origin, destination}, each {lat, lng}. Empty where no road leads there. */
const travelTime: EdgeFunction = async (request, context) => {
  const input = await readInput(request)
  const origin = readPoint(input.origin)
  const destination = readPoint(input.destination)
  if (!origin || !destination) return refuse(400, 'validation_failed', 'A drive needs two places.')
  const key = context.setting('ROUTING_KEY')
  if (!key) return refuse(501, 'not_set_up', 'Travel times need a key, which this server lacks.')
  const answer = await askOutside(
    {
      setting: 'ROUTING_URL',
      address: 'https://api.openrouteservice.org/v2/directions/driving-car',
      init: {
        method: 'POST',
        headers: { authorization: key, 'content-type': 'application/json' },
        body: JSON.stringify({ coordinates: [origin, destination], instructions: false, geometry: false }),
      },
      read: readDrive,
      minutes: 24 * 60,
    },
    context,
  )
  return answer instanceof Response ? answer : Response.json(answer.said)
}
export default travelTime
