/*
 * Translates offloads between server rows with snake_case columns and records with camelCase
 * fields. Reading is lenient: beyond the two ids, missing or odd values mostly turn into defaults
 * or null, and broken verification issues are left out one by one. Writing is a plain renaming,
 * and a record that was read can be written and read again without change.
 */
import { isRecord, nowIso } from '@/shared/utils/plain'
import { list, numberOrNull, text, textOrNull, texts } from '@/shared/utils/shape'
import type { Offload, VerificationIssue } from '../records/offloads'
import { momentOf } from './momentOf'
import { validateVerificationIssue } from './offloadChecks'
import type { OffloadStatus } from './offloadStatuses'

/** A row of the table `offloads` as a record; null for what is none. */
export function mapOffloadRow(row: unknown): Offload | null {
  // Without its own id or that of its session a record could not be matched to anything, so these
  // two have no default.
  if (!isRecord(row) || typeof row.id !== 'string' || typeof row.transfer_session_id !== 'string') return null
  // Taken once, so that a row without both times gets the same createdAt and updatedAt.
  const now = nowIso()
  // Times are brought into one form, as in "2026-01-01T01:00:00+01:00" to
  // "2026-01-01T00:00:00.000Z". The cardId key is left out, not set to null, when the row has
  // none.
  return {
    id: row.id,
    transferSessionId: row.transfer_session_id,
    ...(typeof row.card_id === 'string' && { cardId: row.card_id }),
    kind: text(row.kind),
    cameraLetter: textOrNull(row.camera_letter),
    cardLabel: text(row.card_label),
    reelNumber: numberOrNull(row.reel_number) ?? 0,
    sourcePath: textOrNull(row.source_path),
    destinationPaths: texts(row.destination_paths),
    status: row.status as OffloadStatus,
    bytesCopied: numberOrNull(row.bytes_copied) ?? 0,
    totalBytes: numberOrNull(row.total_bytes) ?? 0,
    sdrManifestId: textOrNull(row.sdr_manifest_id),
    startedAt: momentOf(row.started_at),
    completedAt: momentOf(row.completed_at),
    verificationIssues: list<VerificationIssue>(row.verification_issues).filter(
      (issue) => !validateVerificationIssue(issue),
    ),
    createdAt: momentOf(row.created_at) ?? now,
    updatedAt: momentOf(row.updated_at) ?? now,
    deletedAt: momentOf(row.deleted_at),
  }
}

/** An offload as a row of the server. */
export const offloadRowOf = (offload: Offload): Record<string, unknown> => ({
  id: offload.id,
  transfer_session_id: offload.transferSessionId,
  card_id: offload.cardId ?? null,
  kind: offload.kind,
  camera_letter: offload.cameraLetter,
  card_label: offload.cardLabel,
  reel_number: offload.reelNumber,
  source_path: offload.sourcePath,
  destination_paths: offload.destinationPaths,
  status: offload.status,
  bytes_copied: offload.bytesCopied,
  total_bytes: offload.totalBytes,
  sdr_manifest_id: offload.sdrManifestId,
  started_at: offload.startedAt,
  completed_at: offload.completedAt,
  verification_issues: offload.verificationIssues,
  created_at: offload.createdAt,
  updated_at: offload.updatedAt,
  deleted_at: offload.deletedAt,
})
