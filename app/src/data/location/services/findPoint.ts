import { type Coordinates, parseCoordinates } from '../coordinates'
import { createAnswerMemory } from './answerMemory'
import { geocodeAddress } from './geocodeAddress'

const memory = createAnswerMemory<Coordinates>('location.points', 100)

/** The point that a text means: the one in it, the one found for it before, else what the address search answers. */
export async function findPoint(query: string): Promise<Coordinates | null> {
  const known = parseCoordinates(query) ?? memory.get(query)?.value
  if (known) return known
  const place = await geocodeAddress(query)
  if (!place) return null
  const point = { lat: place.lat, lng: place.lng }
  memory.set(query, point)
  return point
}
