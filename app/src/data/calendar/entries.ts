import * as plain from '@common/calendar/entries'
import { isGearEventType } from '@common/calendar/eventTypes'
import { entriesOfGear, type GearRecords } from '@common/calendar/feed'
import { entriesOfPickups } from '@common/calendar/pickups'
import { dayNumber } from '@common/wallTime'
import { projectColorValue, summaryOf } from '@/data/projects'
import type { CalendarEvent } from '@/data/records/calendarEvents'
import type { RentalTransaction, RentalTransactionItem } from '@/data/records/rentalTransactions'
import { getRegionHolidays } from '@/data/time-tracking'
import { compareNames } from '@/shared/utils/compareNames'
import type { Project } from '@/types'
import { typeColors, typeLabel } from './eventTypes'

interface Look {
  /** "R G B", or a token that holds it. */
  color: string
}

export interface ScheduleEntry extends plain.ScheduleEntry, Look {
  /** Shooting days by their number in the whole production. */
  numbers?: ReadonlyMap<number, number>
}
export interface OwnEntry extends plain.OwnEntry, Look {}
export interface GearEntry extends plain.GearEntry, Look {
  /** How many items a sub-rental has. */
  itemCount?: number
  /** The own gear that a single item of a sub-rental is; "" for what is nobody's. */
  gearId?: string
}

/** What the screens of the calendar show. */
export type CalendarEntry = ScheduleEntry | OwnEntry | GearEntry

/** Projects of older versions hold a hex colour. */
export function calendarColorOf({ calendarColor, color }: Pick<Project, 'calendarColor' | 'color'>): string {
  const hex = /^#([0-9a-f]{2})([0-9a-f]{2})([0-9a-f]{2})$/i.exec(calendarColor ?? '')
  return hex
    ? hex
        .slice(1)
        .map((part) => Number.parseInt(part, 16))
        .join(' ')
    : projectColorValue(calendarColor || color)
}

/** Records are frozen: what was derived from one holds until it is edited. */
function once<T extends object, Result>(derive: (record: T) => Result) {
  const known = new WeakMap<T, Result>()
  return (record: T): Result => {
    let result = known.get(record)
    if (result === undefined) {
      result = derive(record)
      known.set(record, result)
    }
    return result
  }
}

export const entriesOfProject = once((project: Project): readonly CalendarEntry[] => {
  const entries = plain.entriesOfSchedule(project, getRegionHolidays)
  if (!entries.length) return []
  const color = calendarColorOf(project)
  const numbers = new Map(summaryOf(project).shootingDays.map((day, index) => [dayNumber(day), index + 1]))
  return entries.map((entry) => ({ ...entry, color, ...(entry.type === 'shooting' && { numbers }) }))
})

/** An event as an entry. The times depend on the device's zone, so entries are not kept. */
export function entryOfEvent(event: CalendarEvent, project?: Project): OwnEntry | null {
  const entry = plain.entryOfOwnEvent(event)
  return entry && { ...entry, color: project ? calendarColorOf(project) : 'var(--v2-border-strong)' }
}

/** The appointments for the gear of a project. */
export const pickupEntries = (project: Project): GearEntry[] =>
  entriesOfPickups(project).map((entry) => ({ ...entry, color: calendarColorOf(project) }))

const colored = (entry: plain.GearEntry): GearEntry => ({
  ...entry,
  color: typeColors[isGearEventType(entry.type) ? entry.type : 'subrental'],
})

export function entryOfSubRental(rental: RentalTransaction): GearEntry | null {
  const entry = plain.entryOfRental(rental, typeLabel)
  return entry && colored(entry)
}

/** The own gear that a line of a sub-rental stands for. */
export const gearIdIn = ({ gear_id, ownedGearId, owned_gear_id }: Partial<RentalTransactionItem>) =>
  gear_id || ownedGearId || owned_gear_id

/** A sub-rental is one entry that counts its items, or one for each item that it names. */
export function gearEntries(records: GearRecords, isByItem = false): GearEntry[] {
  const rentals = new Map(records.rentalTransactions.map((rental) => [rental.id, rental]))
  return entriesOfGear(records, typeLabel).flatMap((plainEntry): GearEntry[] => {
    const entry = colored(plainEntry)
    const items = entry.type === 'subrental' ? (rentals.get(entry.recordId)?.items ?? []) : []
    const named = items.flatMap((item, place): GearEntry[] => {
      const { name = '', quantity = 1 } = item
      if (!name.trim()) return []
      return [
        {
          ...entry,
          id: `${entry.id}/${place}`,
          name: quantity > 1 ? `${quantity}× ${name.trim()}` : name.trim(),
          notes: entry.name,
          gearId: gearIdIn(item) || '',
        },
      ]
    })
    if (!named.length) return [entry]
    return isByItem ? named : [{ ...entry, itemCount: named.length }]
  })
}

/** Minutes since midnight of its first day; undefined for what takes whole days. */
export const startTimeOf = (entry: CalendarEntry): number | undefined =>
  entry.source === 'schedule' ? undefined : entry.startTime

export const isOnDay = ({ first, last, days }: CalendarEntry, day: number): boolean =>
  day >= first && day <= last && (!days || days.includes(day))

/** The next day of an entry, today included; undefined once it is over. */
export const nextDayOf = ({ first, last, days }: CalendarEntry, today: number): number | undefined => {
  if (days) return days.find((day) => day >= today)
  return last >= today ? Math.max(first, today) : undefined
}

/** Sorts by the clock; what takes the whole day comes first, shooting before all else. */
export function compareEntries(a: CalendarEntry, b: CalendarEntry): number {
  const rank = ({ type, source }: CalendarEntry) => {
    if (type === 'shooting') return 0
    if (source === 'schedule') return 1
    if (source === 'gear') return 2
    return 3
  }
  const time = (entry: CalendarEntry) => startTimeOf(entry) ?? -1
  return (
    a.first - b.first ||
    rank(a) - rank(b) ||
    time(a) - time(b) ||
    b.last - a.last ||
    compareNames(a.name, b.name) ||
    a.id.localeCompare(b.id)
  )
}

export const movedBy = <Entry extends CalendarEntry>(entry: Entry, days: number): Entry => ({
  ...entry,
  first: entry.first + days,
  last: entry.last + days,
  days: entry.days?.map((day) => day + days),
  ...('numbers' in entry && { numbers: undefined }),
})
