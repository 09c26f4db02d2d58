import { wallTimeOf } from '@common/wallTime'
import type { AgendaStop } from '@/data/agenda'
import { mapsAppLink, routeLink, type StopLocation } from '@/data/location'
import type { RentalTransaction } from '@/data/records/rentalTransactions'
import { listRentalLegs } from '@/data/rental'

/** Gear that somebody collects or brings back. */
export interface RentalStop {
  id: string
  kind: 'pickup' | 'return'
  /** The name of whoever has the sub-rental. */
  label: string
  /** "YYYY-MM-DD" */
  day: string
  sortMs: number
  isAllDay: false
  isToday: boolean
  location: Pick<StopLocation, 'name' | 'address' | 'coordinates'> | null
  mapsUrl: string | null
}

export type Stop = AgendaStop | RentalStop

/** Pickups and returns that are still to come, the next one first. */
export function listRentalStops(rentals: readonly RentalTransaction[], now = new Date()): RentalStop[] {
  const today = wallTimeOf(now).day
  return listRentalLegs(rentals)
    .filter(({ when }) => when >= now)
    .map(({ transactionId, kind, when, label, address }): RentalStop => {
      const location = address ? { name: '', address, coordinates: null } : null
      const { day } = wallTimeOf(when)
      return {
        id: `rental:${transactionId}:${kind}`,
        kind,
        label,
        day,
        sortMs: when.getTime(),
        isAllDay: false,
        isToday: day === today,
        location,
        mapsUrl: mapsAppLink(location),
      }
    })
    .sort(inOrder)
}

export interface StopPlan {
  /** All stops in the order of their time. */
  stops: readonly Stop[]
  todayStops: readonly Stop[]
  /** On another day once today's are over; null where a week brings none. */
  nextStop: Stop | null
  /** Leads through all places of today; empty for fewer than two. */
  routeUrl: string
  mappableTodayCount: number
  todayYmd: string
}

/** Who is late still looks for the way. */
const lateMs = 60 * 60_000

const inOrder = (a: Stop, b: Stop) => (a.sortMs || 0) - (b.sortMs || 0) || (a.id < b.id ? -1 : 1)

export function buildDrivingModeStops(
  scheduleStops: readonly (AgendaStop | null)[] = [],
  pickupReturnStops: readonly (RentalStop | null)[] = [],
  now = new Date(),
  /** Stops that come on another day. */
  laterStops: readonly AgendaStop[] = [],
): StopPlan {
  const stops = [...scheduleStops, ...pickupReturnStops].filter((stop) => stop !== null).sort(inOrder)
  const todayStops = stops.filter(({ isToday }) => isToday)
  const places = todayStops.flatMap(({ mapsUrl, location }) => (mapsUrl && location ? [location] : []))
  const isAhead = ({ isAllDay, sortMs }: Stop) => !isAllDay && sortMs >= now.getTime()
  const allDay = todayStops.find(({ isAllDay }) => isAllDay)
  const late = todayStops.findLast(({ sortMs }) => sortMs >= now.getTime() - lateMs)
  return {
    stops,
    todayStops,
    nextStop:
      todayStops.find(isAhead) ??
      (allDay ? (stops.find(isAhead) ?? allDay) : late) ??
      [...stops, ...laterStops].sort(inOrder).find(isAhead) ??
      null,
    routeUrl: routeLink(places),
    mappableTodayCount: places.length,
    todayYmd: wallTimeOf(now).day,
  }
}
