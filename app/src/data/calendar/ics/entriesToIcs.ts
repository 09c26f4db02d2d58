import type { CalendarEntry, OwnEvent } from '@common/calendar/entries'
import { type FeedConfig, type FeedRecords, feedEntries } from '@common/calendar/feed'
import { icsEvents } from '@common/calendar/icsEvents'
import { writeIcs } from '@common/calendar/writeIcs'
import { getRegionHolidays } from '@/data/time-tracking'
import { typeLabel } from '../eventTypes'

/** The calendar for other applications. */
export const entriesToIcs = (
  entries: readonly CalendarEntry[],
  events: readonly OwnEvent[],
  calendarName: string,
): string => writeIcs(icsEvents(entries, events, typeLabel), { calendarName, description: '' })

/** The names by which an exported calendar file knows entries. */
export const identifiersInIcs = (
  entries: readonly CalendarEntry[],
  events: readonly OwnEvent[],
): ReadonlySet<string> => new Set(icsEvents(entries, events, typeLabel).map(({ uid }) => uid))

/** What a subscription would show, as a file. */
export const feedToIcs = (records: FeedRecords, config: FeedConfig, calendarName: string): string =>
  entriesToIcs(
    feedEntries(records, config, typeLabel, getRegionHolidays),
    records.calendarEvents,
    calendarName,
  )
