/*
 * Translates transfer sessions between server rows and records. Reading first builds a candidate
 * with defaults, then lets validateTransferSession decide on it as a whole, so one bad drive
 * refuses the session. Writing turns optional fields that are absent into null columns.
 */
import { isRecord, nowIso } from '@/shared/utils/plain'
import { list, text, textOrNull } from '@/shared/utils/shape'
import type { SessionDrive, TransferSession } from '../records/transferSessions'
import { momentOf } from './momentOf'
import { validateTransferSession } from './offloadChecks'

/** A row of the table `transfer_sessions` as a record; null for what is none. */
export function mapSessionRow(row: unknown): TransferSession | null {
  if (!isRecord(row)) return null
  const { session_form: form, manual_complete: complete } = row
  // A null form must leave its key out: the validator skips a form only when it is undefined, and
  // would refuse null. The id goes in unchecked, since the validator asks for a filled text.
  const session = {
    id: row.id,
    shootingDayId: textOrNull(row.shooting_day_id),
    projectId: textOrNull(row.project_id),
    label: text(row.label),
    ...(isRecord(form) && { sessionForm: form }),
    drives: list<SessionDrive>(row.drives),
    ...(isRecord(complete) && { manualComplete: complete }),
    createdAt: momentOf(row.created_at) ?? nowIso(),
    updatedAt: momentOf(row.updated_at) ?? nowIso(),
    deletedAt: momentOf(row.deleted_at),
  }
  return validateTransferSession(session) ? null : (session as unknown as TransferSession)
}

/** A session as a row of the server. */
export const sessionRowOf = (session: TransferSession): Record<string, unknown> => ({
  id: session.id,
  shooting_day_id: session.shootingDayId,
  project_id: session.projectId ?? null,
  label: session.label,
  session_form: session.sessionForm ?? null,
  drives: session.drives,
  manual_complete: session.manualComplete ?? null,
  created_at: session.createdAt ?? session.updatedAt,
  updated_at: session.updatedAt,
  deleted_at: session.deletedAt ?? null,
})
