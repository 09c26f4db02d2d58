import { wallTimeOf } from '@common/wallTime'
import type { AgendaStop } from '@/data/agenda'
import { mapsAppLink, routeLink, type StopLocation } from '@/data/location'
import type { RentalTransaction } from '@/data/records/rentalTransactions'
import type { UserRentalHouse } from '@/data/records/userRentalHouses'
import { listRentalLegs, toLocalTime } from '@/data/rental'
import type { Project } from '@/types'

/** Gear that somebody collects or brings back. */
export interface RentalStop {
  id: string
  kind: 'pickup' | 'return'
  /** The name of whoever has the sub-rental, or supplies the gear. */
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

interface GearOnTheMove {
  rentals?: readonly RentalTransaction[]
  /** Projects with their current appointments. */
  projects?: readonly Project[]
  houses?: readonly UserRentalHouse[]
  /** Whether somebody who was asked to make a way for a project is the user. */
  isUser?: (name: string, projectId: string) => boolean
}

interface Leg {
  id: string
  kind: RentalStop['kind']
  when: Date
  label: string
  address: string
}

const legsOfRentals = (rentals: readonly RentalTransaction[]): Leg[] =>
  listRentalLegs(rentals).map(({ transactionId, ...leg }) => ({
    ...leg,
    id: `rental:${transactionId}:${leg.kind}`,
  }))

/** The ways to whoever supplies gear for projects, but for those that somebody else was asked to make. */
const legsOfProjects = ({ projects = [], houses = [], isUser = () => true }: GearOnTheMove): Leg[] =>
  projects.flatMap(({ id, providerPickupAppointments = {} }) =>
    Object.entries(providerPickupAppointments).flatMap(([supplier, appointment]) =>
      (['pickup', 'return'] as const).flatMap((kind) => {
        const time = toLocalTime(appointment[`${kind}At`])
        const when = new Date(time.includes('T') ? time : Number.NaN)
        const driver = appointment[`${kind}Person`]?.name?.trim()
        if (Number.isNaN(when.getTime()) || (driver && !isUser(driver, id))) return []
        const house = houses.find((one) => one.id === supplier)
        const address = appointment.locationOverride?.trim() || house?.address?.trim() || ''
        return [
          { id: `supplier:${id}:${supplier}:${kind}`, kind, when, label: appointment.name ?? '', address },
        ]
      }),
    ),
  )

/** Pickups and returns that are still to come, the next one first. */
export function listRentalStops(gear: GearOnTheMove, now = new Date()): RentalStop[] {
  const today = wallTimeOf(now).day
  return [...legsOfRentals(gear.rentals ?? []), ...legsOfProjects(gear)]
    .filter(({ when }) => when >= now)
    .map(({ id, kind, when, label, address }): RentalStop => {
      const location = address ? { name: '', address, coordinates: null } : null
      const { day } = wallTimeOf(when)
      return {
        id,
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
