import { dayNumber } from '@common/wallTime'
import { addRecord, getRecords, inOneStep, updateRecord } from '@/core/records'
import { actingUid } from '@/data/auth'
import { type TimeEntry, timeEntries } from '@/data/records/timeEntries'
import { timeEntryVersions } from '@/data/records/timeEntryVersions'
import { weekOf } from '@/shared/utils/calendarDays'
import { nowIso } from '@/shared/utils/plain'
import { entriesWithin } from '../entriesWithin'

export interface WeekReview {
  status: 'open' | 'submitted' | 'approved' | 'rejected'
  reason?: string
}

/** How far a week is; its days remember it, so that this is known without a network. */
export function reviewOf(entries: readonly TimeEntry[]): WeekReview {
  const handedIn = entries.find(({ submittedAt }) => submittedAt)
  if (!handedIn) return { status: 'open' }
  return { status: handedIn.reviewStatus ?? 'submitted', reason: handedIn.reviewReason }
}

/** What others look at stays as it is until somebody takes it back on purpose. */
export const isLocked = ({ status }: WeekReview): boolean => status === 'submitted' || status === 'approved'

const entriesOfWeek = (sheetId: string, monday: number) =>
  entriesWithin(
    getRecords(timeEntries).filter((entry) => entry.timesheetProjectId === sheetId && !entry.deleted),
    monday,
    monday + 7,
  )

export const isWeekLocked = (sheetId: string, date: string): boolean =>
  isLocked(reviewOf(entriesOfWeek(sheetId, weekOf(dayNumber(date)))))

export function markHandedIn(sheetId: string, monday: number): void {
  const submittedAt = nowIso()
  inOneStep(() => {
    for (const { id } of entriesOfWeek(sheetId, monday))
      updateRecord(timeEntries, id, {
        submittedAt,
        submittedToProjectOwner: true,
        reviewStatus: 'submitted',
        reviewReason: undefined,
      })
  })
}

/** Opens a week that waits for its review. What was handed in is kept beside it. */
export function reopenWeek(sheetId: string, monday: number): void {
  inOneStep(() => {
    for (const entry of entriesOfWeek(sheetId, monday)) {
      addRecord(timeEntryVersions, {
        entryId: entry.id,
        snapshotData: entry,
        userId: actingUid(),
        versionCreatedAt: nowIso(),
      })
      updateRecord(timeEntries, entry.id, {
        submittedAt: null,
        submittedToProjectOwner: false,
        reviewStatus: undefined,
      })
    }
  })
}

/** Takes over what the owner of the project said. */
export function applyReview(
  sheetId: string,
  weekStart: string,
  {
    status,
    rejection_reason: reason,
  }: { status: TimeEntry['reviewStatus']; rejection_reason: string | null },
): void {
  inOneStep(() => {
    for (const entry of entriesOfWeek(sheetId, dayNumber(weekStart))) {
      const reviewReason = reason ?? undefined
      if (!entry.submittedAt || (entry.reviewStatus === status && entry.reviewReason === reviewReason))
        continue
      updateRecord(timeEntries, entry.id, { reviewStatus: status, reviewReason }, { keepEditTime: true })
    }
  })
}
