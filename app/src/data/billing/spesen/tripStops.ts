import { dayNumber, toDay } from '@common/wallTime'
import type { RatedPlace, SpesenTrip, TripLeg } from './spesenTrip'

/** Local wall time, whatever its ending says. */
export const momentOf = (date: string, time: string): string => `${date}T${time}:00Z`

/** Where a trip went on to after its destination. */
export const stopsOf = ({ legs }: Pick<SpesenTrip, 'legs'>): readonly TripLeg[] => legs?.slice(1) ?? []

type Destination = Pick<SpesenTrip, 'destinationLabel' | 'country' | 'city' | 'ratesOf'>

/** The way of a trip after a change of its destination, or of where it went on to. */
export function withStops(trip: SpesenTrip, fields: Partial<Destination> = {}, stops = stopsOf(trip)) {
  const { destinationLabel: to, country, city, ratesOf } = { ...trip, ...fields }
  const first = { ...trip.legs?.[0], to, country, city, ratesOf }
  return { ...fields, legs: stops.length ? [first, ...stops] : [] }
}

/** The next place, where the trip is a day later if it lasts that long, and never before the last one. */
export function nextStop(trip: SpesenTrip): TripLeg {
  const last = stopsOf(trip).at(-1)
  const before = last?.arrivedAt ?? momentOf(trip.startDate, trip.startTime)
  const next = toDay(dayNumber(before.slice(0, 10)) + 1)
  const noon = momentOf(trip.endDate && trip.endDate < next ? trip.endDate : next, '12:00')
  const isTooEarly = noon < before
  return {
    to: '',
    country: last?.country ?? trip.country,
    ratesOf: null,
    arrivedAt: isTooEarly ? before : noon,
  }
}

/**
 * Whether a place may get other rates by itself. Trips from before that was noted may have been set by hand, unless they
 * say what new ones begin with.
 */
export const mayFindRates = ({ country = 'DE', city, ratesOf }: RatedPlace): boolean =>
  ratesOf === undefined ? country === 'DE' && !city : ratesOf !== ''

/** Whether a place still waits for its rates. */
export const isUnrated = (place: string, rates: RatedPlace): boolean =>
  !!place.trim() && place !== rates.ratesOf && mayFindRates(rates)

export const unratedPlaces = (trip: SpesenTrip): string[] => [
  ...new Set([
    ...(isUnrated(trip.destinationLabel, trip) ? [trip.destinationLabel] : []),
    ...stopsOf(trip).flatMap((stop) => (isUnrated(stop.to, stop) ? [stop.to] : [])),
  ]),
]

export type FoundRates = Required<Pick<RatedPlace, 'country' | 'city'>>

/** What a trip becomes by the rates that were found for its places. What somebody chose meanwhile stays. */
export function withRates(trip: SpesenTrip, found: ReadonlyMap<string, FoundRates>): Partial<SpesenTrip> {
  const ratesFor = (place: string, rates: RatedPlace) => {
    const known = isUnrated(place, rates) ? found.get(place) : undefined
    return known && { ...known, ratesOf: place }
  }
  return withStops(
    trip,
    ratesFor(trip.destinationLabel, trip),
    stopsOf(trip).map((stop) => ({ ...stop, ...ratesFor(stop.to, stop) })),
  )
}

/** All places of a trip in their order. */
export const placesOf = (trip: SpesenTrip): string[] =>
  [trip.originLabel, trip.destinationLabel, ...stopsOf(trip).map(({ to }) => to)].filter(Boolean)
