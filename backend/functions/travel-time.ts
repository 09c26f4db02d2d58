import { type Admits, type EdgeFunction, readInput, refuse } from '../src/functions/edgeFunction'
import { askOutside } from '../src/functions/outsideServices'

export const admits: Admits = 'anybody'

/** A point as the service wants it: east first. */
function readPoint(value: unknown): [lng: number, lat: number] | null {
  const { lat, lng } = (value ?? {}) as { lat?: unknown; lng?: unknown }
  if (typeof lat !== 'number' || typeof lng !== 'number') return null
  return Math.abs(lat) <= 90 && Math.abs(lng) <= 180 ? [lng, lat] : null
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
      minutes: 24 * 60,
    },
    context,
  )
  if (answer instanceof Response) return answer
  const { routes = [] } = answer.body as { routes?: { summary?: { duration?: number; distance?: number } }[] }
  const { duration, distance = 0 } = routes[0]?.summary ?? {}
  if (typeof duration !== 'number') return Response.json({})
  return Response.json({
    durationMinutes: Math.round(duration / 60),
    distanceKm: Math.round(distance / 100) / 10,
  })
}
export default travelTime
