import { groupBy } from '@common/groupBy'
import { type CalendarEntry, type DoubleBooking, type GearEntry, isOnDay } from '@/data/calendar'
import type { ClashDays } from '../clashPicture'

/**
 * The later project is the one that has to give way, so its bars are marked on these days. A sub-rental always is, or the
 * one item of it that is booked twice.
 */
export function clashDaysOf(
  bookings: readonly Pick<DoubleBooking, 'kind' | 'subjectId' | 'projectIds' | 'days'>[],
  entries: readonly CalendarEntry[],
): ClashDays {
  const found = new Map<string, number[]>()
  if (!bookings.length) return found
  const schedules = groupBy(
    entries.filter(({ source }) => source === 'schedule'),
    ({ projectId }) => projectId,
  )
  const rentals = groupBy(
    entries.filter((entry) => entry.source === 'gear' && entry.type === 'subrental') as GearEntry[],
    ({ recordId }) => recordId,
  )
  for (const { kind, subjectId, projectIds, days } of bookings) {
    // Gear stays away over a free weekend.
    const isThere = (entry: CalendarEntry, day: number) =>
      kind === 'gear' ? day >= entry.first && day <= entry.last : isOnDay(entry, day)
    const concerned = projectIds.map((id) =>
      (schedules.get(id) ?? []).filter((entry) => days.some((day) => isThere(entry, day))),
    )
    const beginOf = (own: readonly CalendarEntry[]) => Math.min(...own.map(({ first }) => first))
    const latest = Math.max(...concerned.filter(({ length }) => length).map(beginOf))
    const lent = projectIds
      .flatMap((id) => rentals.get(id) ?? [])
      .filter(({ gearId = subjectId }) => gearId === subjectId)
    for (const entry of [...concerned.filter((own) => beginOf(own) === latest).flat(), ...lent]) {
      const known = found.get(entry.id) ?? []
      found.set(entry.id, [...new Set([...known, ...days.filter((day) => isThere(entry, day))])])
    }
  }
  return found
}
