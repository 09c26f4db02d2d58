import { groupBy } from '@common/groupBy'
import { readServiceAnswer } from '@/data/backendClient'
import { isRecord } from '@/shared/utils/plain'
import { text } from '@/shared/utils/shape'
import { distanceBetween } from '../distanceBetween'
import { findPoint } from './findPoint'
import { fetchViaThirdPartyProxy } from './thirdPartyProxy'

export interface Hospital {
  name: string
  /** Street and town. */
  address: string
  phone: string
  /** False also where the map says nothing about one. */
  hasEmergencyRoom: boolean
  /** Kilometres in a straight line. */
  distance: number
}

const most = 5

/** The nearest hospitals of a place, which is an address or a point. Null where nobody knows where that is. */
export async function findHospitals(place: string): Promise<Hospital[] | null> {
  const point = await findPoint(place)
  if (!point) return null
  const answer = await fetchViaThirdPartyProxy('nominatim-hospitals', {
    latitude: String(point.lat),
    longitude: String(point.lng),
  })
  const found = await readServiceAnswer<unknown>(answer, 'Hospitals could not be looked up')
  const hospitals = (Array.isArray(found) ? found : []).filter(isRecord).flatMap((entry): Hospital[] => {
    const name = text(entry.name)
    const distance = distanceBetween(point, { lat: Number(entry.lat), lng: Number(entry.lon) })
    if (!name || !Number.isFinite(distance)) return []
    const address = [text(entry.street), text(entry.town)].filter(Boolean).join(', ')
    return [{ name, address, phone: text(entry.phone), hasEmergencyRoom: entry.emergency === true, distance }]
  })
  hospitals.sort((one, other) => one.distance - other.distance)
  return [...groupBy(hospitals, ({ name }) => name).values()].slice(0, most).flatMap(joinTwins)
}

/** Maps have some hospitals twice, as a building and as its grounds, and say something else of each. */
function joinTwins([nearest, ...others]: readonly Hospital[]): Hospital[] {
  if (!nearest) return []
  const twins = [nearest, ...others.filter(({ distance }) => distance - nearest.distance < 1)]
  const said = (field: 'address' | 'phone') => twins.find((twin) => twin[field])?.[field] ?? ''
  const hasEmergencyRoom = twins.some((twin) => twin.hasEmergencyRoom)
  return [{ ...nearest, address: said('address'), phone: said('phone'), hasEmergencyRoom }]
}
