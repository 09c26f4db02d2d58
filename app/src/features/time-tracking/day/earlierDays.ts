import type { TimeEntry } from '@/data/records/timeEntries'
import type { TimeEntryVersion } from '@/data/records/timeEntryVersions'
import { isEqual } from '@/shared/utils/difference'

/** What people type about a day, in the order of its form. */
const fields = [
  'dayType',
  'callTime',
  'wrapTime',
  'pauseMinutes',
  'breaks',
  'travelStart',
  'arrivalLocation',
  'perDiem',
  'mileageKm',
  'cateringDeduction',
  'gearUsage',
  'notes',
  'forceMealPenalty',
] as const satisfies readonly (keyof TimeEntry)[]

export interface EarlierDay {
  id: string
  /** When this was kept (ISO 8601). */
  keptAt: string
  /** Until when the day said this; undefined where it was deleted since: nobody notes when. */
  until: string | undefined
  changes: { field: (typeof fields)[number]; was: unknown; is: unknown }[]
}

const isBlank = (value: unknown) =>
  value === undefined ||
  value === null ||
  value === '' ||
  value === 0 ||
  value === false ||
  (Array.isArray(value) && !value.length)

const differs = (one: unknown, other: unknown) => !(isBlank(one) && isBlank(other)) && !isEqual(one, other)

/** What a day said each time its week was handed in, the latest first, as far as something has changed after that. */
export function earlierDays(
  versions: readonly TimeEntryVersion[],
  { sheetId, date, entry }: { sheetId: string; date: string; entry: TimeEntry | undefined },
): EarlierDay[] {
  const ofDay = versions
    // Of a day that was noted twice one was kept without anybody handing it in.
    .filter(({ reason }) => reason !== 'joined')
    .filter(({ snapshotData: day }) => day?.timesheetProjectId === sheetId && day.date === date)
    .sort((a, b) => (a.versionCreatedAt ?? '').localeCompare(b.versionCreatedAt ?? ''))
  return ofDay
    .map(({ id, snapshotData, versionCreatedAt = '' }, place) => {
      const next = place + 1 < ofDay.length ? ofDay[place + 1]?.snapshotData : entry
      const changes = fields
        .map((field) => ({ field, was: snapshotData?.[field], is: next?.[field] }))
        .filter(({ was, is }) => differs(was, is))
      return { id, keptAt: versionCreatedAt, until: next?.updated_at, changes }
    })
    .filter(({ changes }) => changes.length)
    .reverse()
}
