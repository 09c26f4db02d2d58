import { instantAt, toDay } from '../wallTime'
import type { CalendarEntry, OwnEvent, Words } from './entries'
import type { IcsEvent } from './writeIcs'

/** Parts the days of an entry into runs without a gap: a weekend that is left out ends one. */
function runsOf({ first, last, days }: CalendarEntry): [number, number][] {
  const runs: [number, number][] = []
  for (const day of days ?? []) {
    const run = runs.at(-1)
    if (run?.[1] === day - 1) run[1] = day
    else runs.push([day, day])
  }
  return days ? runs : [[first, last]]
}

/** Writes entries for other calendars. Their identifiers stay when a shoot moves, so that it moves there too. */
export function icsEvents(
  entries: readonly CalendarEntry[],
  events: readonly OwnEvent[],
  words: Words,
  timeZone?: string,
): IcsEvent[] {
  const own = new Map(events.map((event) => [event.id, event]))
  const written = new Set<string>()
  return entries.flatMap((entry): IcsEvent[] => {
    if (entry.source === 'gear' && entry.startTime !== undefined) {
      const { id, first, startTime, endTime = startTime, name, type, notes, location } = entry
      const momentOf = (time: number) =>
        instantAt(toDay(first), time, timeZone)?.toISOString() ?? toDay(first)
      return [
        {
          uid: `${id.replaceAll('/', '-')}@kelvora`,
          start: momentOf(startTime),
          end: momentOf(endTime),
          title: `${name} - ${words(type)}`,
          description: notes,
          location,
        },
      ]
    }
    if (entry.source !== 'event') {
      return runsOf(entry).map(([from, to], run) => ({
        uid: `${entry.id.replaceAll('/', '-')}-${run + 1}@kelvora`,
        start: toDay(from),
        end: toDay(to),
        title: `${entry.name} - ${words(entry.type)}`,
      }))
    }
    const event = own.get(entry.recordId)
    if (!event || written.has(event.id)) return [] // A series is one event, however often it is shown.
    written.add(event.id)
    const isBackwards = event.end < event.start
    return [
      {
        uid: event.externalId || `${event.id}@kelvora`,
        start: event.start,
        end: isBackwards ? event.start : event.end,
        title: event.title,
        description: event.notes,
        location: event.location,
        series: event.recurrenceRule,
      },
    ]
  })
}
