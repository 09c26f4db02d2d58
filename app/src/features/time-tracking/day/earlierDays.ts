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
] as const satisfies readonly (keyof TimeEntry)[]

export interface EarlierDay {
  id: string
  /** Until when the day said this (ISO 8601). */
  until: string
  changes: { field: (typeof fields)[number]; was: unknown; is: unknown }[]
}

const isBlank = (value: unknown) =>
  value === undefined ||
  value === null ||
  value === '' ||
  value === 0 ||
  (Array.isArray(value) && !value.length)

const differs = (one: unknown, other: unknown) => !(isBlank(one) && isBlank(other)) && !isEqual(one, other)

/** What a day said each time its week was handed in, the latest first, as far as something has changed after that. */
export function earlierDays(
  versions: readonly TimeEntryVersion[],
  { sheetId, date, entry }: { sheetId: string; date: string; entry: TimeEntry | undefined },
): EarlierDay[] {
  const ofDay = versions
    .filter(({ snapshotData: day }) => day?.timesheetProjectId === sheetId && day.date === date)
    .sort((a, b) => (a.versionCreatedAt ?? '').localeCompare(b.versionCreatedAt ?? ''))
  return ofDay
    .map(({ id, snapshotData, versionCreatedAt = '' }, place) => {
      const next = place + 1 < ofDay.length ? ofDay[place + 1]?.snapshotData : entry
      const changes = fields
        .map((field) => ({ field, was: snapshotData?.[field], is: next?.[field] }))
        .filter(({ was, is }) => differs(was, is))
      return { id, until: next?.updated_at ?? versionCreatedAt, changes }
    })
    .filter(({ changes }) => changes.length)
    .reverse()
}
