import type { CalendarEvent } from '@/data/records/calendarEvents'
import type { OwnedGearItem } from '@/data/records/ownedGear'
import type { RentalTransaction } from '@/data/records/rentalTransactions'
import type { OwnedGearTimelineEvent } from '@/data/records/timelineEvents'
import type { Project } from '@/types'
import {
  type CalendarEntry,
  entriesOfProject,
  entryOfEvent,
  entryOfGear,
  entryOfSubRental,
  type GearEntry,
} from './entries'
import { isScheduleType } from './eventTypes'

/** What can be left out of a calendar: the parts of a schedule, own events and gear. */
export const entryKinds = ['shooting', 'prep', 'return', 'travel', 'event', 'gear'] as const
export type EntryKind = (typeof entryKinds)[number]

export const kindOf = ({ source, type }: CalendarEntry): EntryKind =>
  source === 'schedule' && isScheduleType(type) ? type : source === 'gear' ? 'gear' : 'event'

/** What a calendar feed holds: everything, unless it says otherwise. */
export interface FeedConfig {
  types?: EntryKind[]
  projectId?: string
  gearId?: string
  timeZone?: string
  /** Of its titles. */
  language?: string
}

interface GearRecords {
  ownedGear: readonly OwnedGearItem[]
  timelineEvents: readonly OwnedGearTimelineEvent[]
  rentalTransactions: readonly RentalTransaction[]
}

/** What happens to own gear. One entry stands for all that goes out together. */
export function gearEntries({ ownedGear, timelineEvents, rentalTransactions }: GearRecords): GearEntry[] {
  const itemsById = new Map(ownedGear.map((item) => [item.id, item]))
  const subRentals = rentalTransactions.flatMap((rental) => entryOfSubRental(rental) ?? [])
  const rentedOut = new Set(subRentals.map(({ recordId }) => recordId))
  return [
    ...subRentals,
    ...timelineEvents
      .filter(({ transaction_id }) => !rentedOut.has(transaction_id ?? ''))
      .flatMap((event) => entryOfGear(event, itemsById.get(event.owned_gear_id ?? '')) ?? []),
  ]
}

export interface FeedRecords extends GearRecords {
  projects: readonly Project[]
  calendarEvents: readonly CalendarEvent[]
}

/**
 * What a feed shows. The server makes its feeds by rules of its own, which one table of cases (in the backend's tests)
 * holds to the same events.
 */
export function feedEntries(records: FeedRecords, { types, projectId, gearId }: FeedConfig): CalendarEntry[] {
  const { projects, calendarEvents, ownedGear, timelineEvents, rentalTransactions } = records
  const gear = gearEntries({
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
  })
  const others = gearId
    ? []
    : [...projects.flatMap(entriesOfProject), ...calendarEvents.flatMap((event) => entryOfEvent(event) ?? [])]
  return [...others, ...gear].filter(
    (entry) =>
      (!types?.length || types.includes(kindOf(entry))) && (!projectId || entry.projectId === projectId),
  )
}
