import { groupBy } from '@common/groupBy'
import type { TimeEntry } from '@/data/records/timeEntries'
import { isEmpty } from '@/shared/utils/plain'
import { stableId } from '@/shared/utils/stableId'

/** The id of a day, equal on all devices and in all windows: whoever notes it first, it is one day. */
export const dayIdOf = (sheetId: string, date: string): string => stableId(`${sheetId}/${date}`)

/** A day that was noted more than once, as one, and the entries that it takes in. */
export interface JoinedDay {
  day: TimeEntry
  doubles: readonly TimeEntry[]
}

/** What was noted last counts, and the older entries fill its gaps: two windows may have each noted one half. */
function join(entries: readonly TimeEntry[]): TimeEntry {
  const newestFirst = entries.toSorted(
    (a, b) => (b.updated_at ?? '').localeCompare(a.updated_at ?? '') || a.id.localeCompare(b.id),
  )
  const notes = [...new Set(newestFirst.flatMap((entry) => entry.notes?.trim() || []))].join('\n')
  const said = newestFirst.toReversed().flatMap((entry) => Object.entries(entry))
  const joined = Object.fromEntries(said.filter(([, value]) => !isEmpty(value))) as unknown as TimeEntry
  return { ...joined, ...(notes && { notes }) }
}

/** Days of a timesheet that stand there more than once. All devices that see the same come to the same. */
export function joinDoubledDays(entries: readonly TimeEntry[]): JoinedDay[] {
  const days = groupBy(
    entries.filter(({ deleted, date }) => !deleted && date),
    ({ timesheetProjectId, date }) => `${timesheetProjectId}/${date}`,
  )
  return [...days.values()].flatMap((ofDay) => {
    const [first] = ofDay
    if (!first || ofDay.length < 2) return []
    const wanted = dayIdOf(first.timesheetProjectId, first.date)
    const ids = ofDay.map(({ id }) => id).sort()
    const id = ids.find((other) => other === wanted) ?? ids[0] ?? wanted
    return [{ day: { ...join(ofDay), id }, doubles: ofDay.filter((entry) => entry.id !== id) }]
  })
}
