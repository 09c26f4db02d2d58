import { dayNumber, readTime, wallTimeOf } from '../wallTime'
import type { GearEntry } from './entries'

/** When gear is picked up at whoever supplies it, and brought back. */
export interface GearAppointment {
  /** What the supplier is called. Calendars elsewhere can't look it up. */
  name?: string
  /** A time as clocks at the place show it ("2026-05-04T08:00"), or a moment of older versions. */
  pickupAt?: string
  returnAt?: string
  locationOverride?: string
}

export interface ProjectWithPickups {
  id: string
  name: string
  providerPickupAppointments?: Readonly<Record<string, GearAppointment>>
}

const length = 30

function placeInTime(text = '', timeZone?: string): { first: number; startTime: number } | null {
  const hasZone = /(z|[+-]\d{2}:?\d{2})$/i.test(text)
  const moment = hasZone ? new Date(text) : null
  if (moment && Number.isNaN(moment.getTime())) return null
  const { day, time } = moment
    ? wallTimeOf(moment, timeZone)
    : { day: text.slice(0, 10), time: readTime(text.slice(11, 16)) }
  const first = dayNumber(day)
  return Number.isNaN(first) || time === null ? null : { first, startTime: time }
}

export const pickupTypes = ['pickup', 'bring_back'] as const
export const isPickup = ({ type }: { type: string }): boolean =>
  (pickupTypes as readonly string[]).includes(type)

/** The appointments of a project for its gear. */
export const entriesOfPickups = (
  { id, name, providerPickupAppointments = {} }: ProjectWithPickups,
  timeZone?: string,
): GearEntry[] =>
  Object.entries(providerPickupAppointments).flatMap(([supplier, appointment]) =>
    pickupTypes.flatMap((type): GearEntry[] => {
      const at = placeInTime(type === 'pickup' ? appointment.pickupAt : appointment.returnAt, timeZone)
      if (!at) return []
      return [
        {
          source: 'gear',
          type,
          id: `${id}/${type}/${supplier}`,
          recordId: id,
          projectId: id,
          name: appointment.name || name,
          ...at,
          last: at.first,
          endTime: Math.min(at.startTime + length, 1440),
          location: appointment.locationOverride,
          ...(appointment.name && { notes: name }),
        },
      ]
    }),
  )
