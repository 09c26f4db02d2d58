/*
 * Merges an own item's projects, accepted rentals, timeline events, finished maintenance and
 * damage reports into one sorted list. The uses are gathered first, because their ids decide which
 * timeline events would only repeat them. The events that remain then decide which ticked work is
 * added. Each source is reduced to a first and a last day number, so that one comparison can order
 * them all.
 */
import { dayNumber } from '@common/wallTime'
import { gearEntries, listGearUses } from '@/data/calendar'
import { affectedItemsOf } from '@/data/damage-reports'
import type { MaintenanceEntry } from '@/data/owned-gear'
import type { DamageReport } from '@/data/records/damageReports'
import type { OwnedGearItem } from '@/data/records/ownedGear'
import type { RentalTransaction } from '@/data/records/rentalTransactions'
import type { OwnedGearTimelineEvent } from '@/data/records/timelineEvents'
import { isAccepted } from '@/data/rental'
import { toIsoDay } from '@/shared/utils/dates'
import type { Project } from '@/types'

/** What an own item went through, with its first and last day since 1970. */
export type GearHistoryEntry = { id: string; first: number; last: number } & (
  | { kind: 'project' | 'rental'; units: number }
  | { kind: 'event'; event: OwnedGearTimelineEvent }
  | { kind: 'maintenance'; work: MaintenanceEntry }
  | { kind: 'report'; report: DamageReport }
)

interface HistoryRecords {
  projects: readonly Project[]
  rentalTransactions: readonly RentalTransaction[]
  timelineEvents: readonly OwnedGearTimelineEvent[]
  damageReports: readonly DamageReport[]
  ownedGear: readonly OwnedGearItem[]
}

/** Kinds of events from older versions, which repeat what a project or a sub-rental says. */
const uses = ['rental_out', 'rental_in', 'project_use']

/** Planned work that somebody ticked off without logging it. What was logged stands there once, with its cost. */
export function listTickedWork(
  { maintenance_schedule }: OwnedGearItem,
  events: readonly OwnedGearTimelineEvent[],
): { day: number; work: MaintenanceEntry }[] {
  // Holds the ids of planned work that an event already covers, so the same work isn't listed a
  // second time from the schedule.
  const logged = new Set(events.map(({ planned_work }) => planned_work))
  return (maintenance_schedule ?? []).flatMap((work) => {
    // NaN marks work to leave out: not completed yet, or already logged. The slice keeps the first
    // ten characters, the day part of an ISO timestamp.
    const day =
      work.completed && !logged.has(work.id) ? dayNumber(work.completed_at?.slice(0, 10)) : Number.NaN
    // Tested with isNaN and not for truthiness, because day 0 is a valid day.
    return Number.isNaN(day) ? [] : [{ day, work }]
  })
}

/** The shoots, rentals, damages and repairs of an item, the latest first. A quote that nobody accepted is no rental. */
export function listGearHistory(
  item: OwnedGearItem,
  { projects, rentalTransactions, timelineEvents, damageReports, ownedGear }: HistoryRecords,
): GearHistoryEntry[] {
  const agreed = rentalTransactions.filter(({ status }) => isAccepted(status))
  const away = listGearUses(item.id, projects, agreed)
  // The element type admits null and undefined so that an event's missing transaction or project
  // can be looked up without a check first.
  const known = new Set<string | null | undefined>(away.map(({ id }) => id))
  // Keyed by id, so dated entries can find their event again below. An event of an older kind is
  // dropped as soon as either its transaction or its project is among the uses; with neither
  // there, it stays.
  const events = new Map(
    timelineEvents
      .filter(({ owned_gear_id }) => owned_gear_id === item.id)
      .filter(
        ({ event_type, transaction_id, project_id }) =>
          !uses.includes(event_type) || !(known.has(transaction_id) || known.has(project_id)),
      )
      .map((event) => [event.id, event]),
  )
  // Rentals are passed empty because the uses above already list them.
  const dated = gearEntries({
    ownedGear: [item],
    timelineEvents: [...events.values()],
    rentalTransactions: [],
  })
  // The entry that ends later comes first, and on a tie the one that begins later: days 10 to 12
  // stand before days 8 to 12.
  return [
    ...away,
    ...dated.flatMap(({ recordId: id, first, last }): GearHistoryEntry[] => {
      // An entry that belongs to none of the events kept above is dropped here.
      const event = events.get(id)
      return event ? [{ kind: 'event', id, first, last, event }] : []
    }),
    ...listTickedWork(item, [...events.values()]).map(
      ({ day, work }): GearHistoryEntry => ({
        kind: 'maintenance',
        id: work.id,
        first: day,
        last: day,
        work,
      }),
    ),
    ...damageReports.flatMap((report): GearHistoryEntry[] => {
      if (!affectedItemsOf(report, ownedGear).includes(item.id)) return []
      // A report whose day can't be read is left out, since NaN would upset the comparison in the
      // sort.
      const day = dayNumber(toIsoDay(report.incident_date ?? ''))
      return Number.isNaN(day) ? [] : [{ kind: 'report', id: report.id, first: day, last: day, report }]
    }),
  ].sort((a, b) => b.last - a.last || b.first - a.first)
}
