import { dayNumber } from '@common/wallTime'
import { isRecord } from '@/shared/utils/plain'
import { text } from '@/shared/utils/shape'

/** When somebody can't work, as they have told it themselves. */
export interface CrewUnavailability {
  id: string
  ownerUserId: string
  /** "YYYY-MM-DD" */
  start: string
  end: string
  reason: string
  updatedAt: string | null
}

const longestReason = 500
const dayOf = (value: unknown): string => (Number.isNaN(dayNumber(value)) ? '' : String(value).trim())

/** Null for what names nobody or no day. */
export function normalizeCrewAvailabilityRow(row: unknown): CrewUnavailability | null {
  if (!isRecord(row)) return null
  const id = text(row.id)
  const ownerUserId = text(row.ownerUserId) || text(row.owner_user_id)
  const start = dayOf(row.start ?? row.start_date)
  const end = dayOf(row.end ?? row.end_date)
  if (!id || !ownerUserId || !start) return null
  const isTurned = end < start
  return {
    id,
    ownerUserId,
    start,
    end: isTurned ? start : end,
    reason: text(row.reason).slice(0, longestReason),
    updatedAt: text(row.updatedAt) || text(row.updated_at) || null,
  }
}

export const cutReason = (reason: string | undefined): string | null =>
  reason?.slice(0, longestReason) || null
