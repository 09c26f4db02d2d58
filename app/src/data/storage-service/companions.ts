/*
 * Clears a removed project out of the backups. Conflict copies of its records are deleted file by
 * file, the worker handles safety copies, and a queued side effect carries the cloud part. Local
 * steps are awaited first, so a failure there means nothing gets queued.
 */
import { getCurrentUid } from '@/data/auth'
import { deleteBackupFile, listBackupFiles } from '@/data/persistence'
import { followingKinds } from '@/data/projectParts'
import { enqueueSideEffect } from '@/data/sync/side-effects/queue'
import type { Companions } from '../companions'
import { parseSafetyCopyName } from './backupFiles'
import { withBackupJobs } from './backupWorker'

export const backupsRemovalKind = 'project-backups-delete'

export interface BackupsRemoval {
  uid: string
  projectId: string
  /** The records as names of conflict copies have them: "shots_" and an id. */
  records: readonly string[]
}

/** Copies of the project, and those of its records from before a conflict. */
export const companions: Companions = {
  async remove({ id: projectId }, { reason, recordsOf }) {
    const namesOf = (written: (id: string) => string) =>
      followingKinds.flatMap((kind) => recordsOf(kind).map(({ id }) => `${kind.syncsAs}_${written(id)}`))
    // The closing underscore keeps ids apart: "conflict_shots_a1_" does not match a file of record
    // "a12".
    const starts = namesOf(encodeURIComponent).map((name) => `conflict_${name}_`)
    const files = await listBackupFiles()
    for (const file of files) {
      if (starts.some((start) => file.startsWith(start))) await deleteBackupFile(file)
    }
    if (files.some(parseSafetyCopyName))
      await withBackupJobs((jobs) => jobs.removeFromSafetyCopies(projectId))
    const uid = getCurrentUid()
    // Removal for another reason, or while signed out, queues nothing for the cloud.
    if (uid && reason === 'deleted') {
      await enqueueSideEffect(backupsRemovalKind, {
        uid,
        projectId,
        records: [`projects_${projectId}`, ...namesOf((id) => id)],
      } satisfies BackupsRemoval)
    }
  },
}
