import type { SupabaseClient } from '@supabase/supabase-js'
import { createPartSync, forgetPartSync, projectOfPart } from '@/core/collab'
import { getRecord } from '@/core/records'
import type { Change } from '@/data/changes'
import { followProjectRows } from '@/data/collab/followProjectRows'
import { recordKinds } from '@/data/records'
import { sharedProjects } from '@/data/records/sharedProjects'
import { deletedHere } from '@/data/records/syncMarks'
import { nameOfEntity } from '@/data/sync/entityKey'
import { createBackendSyncServer } from '@/data/sync/rows/backendSyncServer'
import { syncDb } from '@/data/sync/syncDb'
import { createSyncNotes } from '@/data/sync/syncNotes'
import type { SyncServer } from '@/data/sync/syncServer'
import { reportError } from '@/shared/services/logger'

type PartPorts = Pick<
  Parameters<typeof createPartSync>[0],
  'deviceId' | 'state' | 'baselines' | 'clock' | 'mayLeaveDevice' | 'onConflict'
>

const notes = createSyncNotes(syncDb)

export const forgetSharedParts = (projectId: string): Promise<void> => forgetPartSync(notes, projectId)

/** Syncs what belongs to projects of others, such as their shots. */
export function connectSharedParts(client: SupabaseClient, ports: PartPorts) {
  const running = new Map<string, ReturnType<typeof createPartSync>>()
  let asked: Promise<number> | undefined
  /** All projects begin at once: the answer to the first one serves the others. */
  function readTime(server: SyncServer): Promise<number> {
    asked ??= server.readTime().finally(() => {
      asked = undefined
    })
    return asked
  }

  return {
    /** Syncs the parts of a project for as long as it is shared with this person. */
    follow(projectId: string, ownerUid: string): () => void {
      const server = createBackendSyncServer(client, ownerUid, projectId)
      const sync = createPartSync({
        ...ports,
        projectId,
        ownerUid,
        notes,
        server: { ...server, readTime: () => readTime(server) },
        mayEdit: () => getRecord(sharedProjects, projectId)?.role !== 'viewer',
      })
      running.set(projectId, sync)
      sync
        .start()
        .catch((error: unknown) =>
          reportError({ message: 'The parts of a project do not sync', error, source: 'connectSharedParts' }),
        )
      const stopHearing = followProjectRows<{ updated_by_device_id?: string }>(
        projectId,
        { event: '*', table: 'sync_entities' },
        (row) => {
          if (row.updated_by_device_id !== ports.deviceId) sync.onNews()
        },
        sync.onNews,
      )
      return () => {
        running.delete(projectId)
        stopHearing()
        void sync.stop()
      }
    },
    hasUnsent: async (projectId: string): Promise<boolean> =>
      (await running.get(projectId)?.hasUnsent()) ?? false,
    dropUnsent: async (projectId: string): Promise<void> => running.get(projectId)?.dropUnsent(),
    onEdits(changes: readonly Change[]) {
      for (const { key, id, before, after } of changes) {
        const mark = key === deletedHere.key && after // another tab has removed the record that it names
        if (mark) {
          const sync = running.get(projectOfPart(key, mark) ?? '')
          void sync?.enqueueChange(...nameOfEntity(id), true).catch(() => {})
          continue
        }
        const type = recordKinds.get(key)?.syncsAs
        const sync = type && running.get(projectOfPart(key, after ?? before) ?? '')
        // What can't be sent now is found again at the next start.
        if (sync) void sync.enqueueChange(type, id, !after).catch(() => {})
      }
    },
  }
}
