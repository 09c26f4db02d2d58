import { isLiveProject } from '../isLiveProject'
import {
  type CalendarEntry,
  type CalendarProject,
  entriesOfSchedule,
  entryOfGearEvent,
  entryOfOwnEvent,
  entryOfRental,
  type GearEntry,
  type GearEvent,
  type GearName,
  type OwnEvent,
  type SubRental,
  type Words,
} from './entries'
import { isScheduleType } from './eventTypes'
import { entriesOfPickups } from './pickups'
import type { HolidaysOf } from './schedule'

/** What can be left out of a calendar: the parts of a schedule, own events and gear. */
export const entryKinds = ['shooting', 'prep', 'return', 'travel', 'event', 'gear'] as const
export type EntryKind = (typeof entryKinds)[number]

export const kindOf = ({ source, type }: Pick<CalendarEntry, 'source' | 'type'>): EntryKind => {
  if (source === 'schedule' && isScheduleType(type)) return type
  if (source === 'gear') return 'gear'
  return 'event'
}

/** What a calendar feed holds: everything, unless it says otherwise. */
export interface FeedConfig {
  types?: EntryKind[]
  projectId?: string
  gearId?: string
  timeZone?: string
  /** The language of the titles. */
  language?: string
}

export interface GearRecords {
  ownedGear: readonly GearName[]
  timelineEvents: readonly GearEvent[]
  rentalTransactions: readonly SubRental[]
}

export interface FeedRecords extends GearRecords {
  projects: readonly CalendarProject[]
  calendarEvents: readonly OwnEvent[]
}

/** Makes entries of what happens to own gear: a single one for all that goes out together. */
export function entriesOfGear(records: GearRecords, words: Words): GearEntry[] {
  const items = new Map(records.ownedGear.map((item) => [item.id, item]))
  const rentals = records.rentalTransactions.flatMap((rental) => entryOfRental(rental, words) ?? [])
  const rentedOut = new Set(rentals.map(({ recordId }) => recordId))
  return [
    ...rentals,
    ...records.timelineEvents
      .filter(({ transaction_id, invoice_id }) => !rentedOut.has(transaction_id ?? '') && !invoice_id)
      .flatMap((event) => entryOfGearEvent(event, items.get(event.owned_gear_id ?? ''), words) ?? []),
  ]
}

/** What a feed shows, as a file that the application saves and as the server publishes it. */
export function feedEntries(
  records: FeedRecords,
  { types, projectId, gearId, timeZone }: FeedConfig,
  words: Words,
  holidaysOf?: HolidaysOf,
): CalendarEntry[] {
  const { projects, calendarEvents, ownedGear, timelineEvents, rentalTransactions } = records
  const gear = entriesOfGear(
    {
      ownedGear,
      timelineEvents: gearId
        ? timelineEvents.filter(({ owned_gear_id }) => owned_gear_id === gearId)
        : timelineEvents,
      rentalTransactions: gearId
        ? rentalTransactions.filter(
            ({ owned_gear_id, items }) =>
              owned_gear_id === gearId || items?.some(({ gear_id }) => gear_id === gearId),
          )
        : rentalTransactions,
    },
    words,
  )
  const others = gearId
    ? []
    : [
        ...projects.flatMap((project) => entriesOfSchedule(project, holidaysOf)),
        ...projects.filter(isLiveProject).flatMap((project) => entriesOfPickups(project, timeZone)),
        ...calendarEvents.flatMap((event) => entryOfOwnEvent(event) ?? []),
      ]
  return [...others, ...gear].filter(
    (entry) =>
      (!types?.length || types.includes(kindOf(entry))) && (!projectId || entry.projectId === projectId),
  )
}
