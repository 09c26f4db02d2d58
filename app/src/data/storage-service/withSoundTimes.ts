import { editFields } from '@/data/mergePayloads'
import { timeOf } from '@/shared/utils/dates'
import { isRecord } from '@/shared/utils/plain'
import { mapList, withFields } from '@/shared/utils/shape'
import type { AppState, OpenRecord } from '@/types'
import type { BackupPayload } from './projectBackups'

/**
 * Nobody edits a record after its backup was saved, or after today. Where a clock ran ahead, such a record would win over
 * all that has happened here since, and take projects out of the trash.
 */
export function withSoundTimes(state: AppState, { backupMeta, lastSaved }: BackupPayload): AppState {
  const now = Date.now()
  const savedAt = timeOf(backupMeta?.createdAt) || timeOf(lastSaved)
  const latest = Math.min(savedAt || now, now)
  // A backup from the future says by how much the clock still ran ahead.
  const aheadMs = Math.max(0, savedAt - now)
  const findTime = (time: number) =>
    savedAt ? new Date(Math.min(time, savedAt) - aheadMs).toISOString() : undefined
  const correct = (record: unknown) => {
    if (!isRecord(record)) return record
    const wrong = editFields.filter((field) => timeOf(record[field]) > latest)
    const times = wrong.map((field) => [field, findTime(timeOf(record[field]))])
    return withFields<OpenRecord>(record, Object.fromEntries(times))
  }
  const correctLists = <T extends object>(part: T): T =>
    Object.fromEntries(
      Object.entries(part).map(([key, value]) => [
        key,
        Array.isArray(value) ? mapList<unknown>(value, correct) : value,
      ]),
    ) as T
  return { ...correctLists(state), deviceLibrary: correctLists(state.deviceLibrary) }
}
