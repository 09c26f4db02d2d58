import { readTime } from '@common/wallTime'
import { parseCoordinates, type StopLocation } from '@/data/location'
import type { BriefLocation, ShootDayBrief } from '@/data/records/project-sections/shootDayBriefs'

type Place = Pick<BriefLocation, 'name' | 'address'>

/** The text by which maps and forecasts find a place; one without it is left out of drives. */
export const mapQueryOf = ({ name, address }: Place): string => (address || name || '').trim()

/** A place as the links of maps want it. */
export const stopOf = (query: string): StopLocation => ({
  name: query,
  address: query,
  coordinates: parseCoordinates(query),
  timezone: '',
})

const fold = (text: string | undefined) => (text ?? '').trim().toLowerCase()

/** The first of the places that a row of the timeline can mean. */
export function findPlace(
  name: string | undefined,
  locations: readonly BriefLocation[],
): BriefLocation | undefined {
  const wanted = fold(name)
  return wanted
    ? locations.find((location) => {
        const known = fold(location.name)
        return known !== '' && (known === wanted || known.includes(wanted) || wanted.includes(known))
      })
    : undefined
}

export interface BriefStop {
  location: BriefLocation
  /** "" where the timeline does not name the place. */
  departTime: string
}

/** Where the day leads, as the timeline says. */
export function orderBriefStops({ locations = [], timeline = [] }: Partial<ShootDayBrief>): BriefStop[] {
  const left = [...locations]
  const stops: BriefStop[] = []
  for (const { locationName, time = '' } of timeline) {
    const location = findPlace(locationName, left)
    if (!location) continue
    stops.push({ location, departTime: time })
    left.splice(left.indexOf(location), 1)
  }
  return [...stops, ...left.map((location) => ({ location, departTime: '' }))]
}

export interface DriveLeg {
  /** Whether the drive goes from the hotel to the first set, or from set to set. */
  kind: 'hotel' | 'move'
  fromLabel: string
  toLabel: string
  fromQuery: string
  toQuery: string
  departTime: string
  rushHour: boolean
}

const rushHours = [
  [6 * 60, 10 * 60],
  [15 * 60, 19 * 60],
] as const

function isRushHour(departTime: string): boolean {
  const time = readTime(departTime)
  return time !== null && rushHours.some(([start, end]) => time >= start && time <= end)
}

function legOf(kind: DriveLeg['kind'], from: Place, to: Place, departTime: string): DriveLeg {
  const labelOf = ({ name, address }: Place) => name || address || ''
  return {
    kind,
    fromLabel: labelOf(from),
    toLabel: labelOf(to),
    fromQuery: mapQueryOf(from),
    toQuery: mapQueryOf(to),
    departTime,
    rushHour: isRushHour(departTime),
  }
}

export function buildShootDayRoutes(brief: Partial<ShootDayBrief>): DriveLeg[] {
  const stops = orderBriefStops(brief).filter(({ location }) => mapQueryOf(location))
  const hotel = brief.hotels?.find(mapQueryOf)
  const [first] = stops
  const legs: DriveLeg[] = []
  if (hotel && first) legs.push(legOf('hotel', hotel, first.location, brief.crewCall || first.departTime))
  stops.slice(1).forEach(({ location, departTime }, index) => {
    const before = stops[index]
    if (before) legs.push(legOf('move', before.location, location, departTime))
  })
  return legs
}
