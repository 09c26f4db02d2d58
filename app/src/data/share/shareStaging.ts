/*
 * Keeps shared files in the `shareStaging` store of the sync database until something else takes
 * them over. They are stored as plain bytes and become blobs again when read. Staging and removing
 * both publish `share:staged-changed`, which carries no data, so listeners have to read the list
 * again.
 */
import type { SharedFileRecord } from '@/data/sync/syncDatabase'
import { syncDb } from '@/data/sync/syncDb'
import { eventBus } from '@/shared/services/eventBus'
import { generateId } from '@/shared/utils/generateId'

declare module '@/shared/services/eventBus' {
  interface AppEvents {
    /** Files came, or left their place on this device. */
    'share:staged-changed': undefined
  }
}

export interface StagedFile extends Omit<SharedFileRecord, 'bytes'> {
  blob: Blob
}

export interface ItemToStage {
  blob?: Blob | null | undefined
  name?: string | undefined
  mimeType?: string | undefined
}

/** Keeps shared files on the device, all or none, until each has found its place. */
export async function stageSharedFiles(
  items: readonly ItemToStage[],
  batchId: string = generateId(),
): Promise<{ batchId: string; records: Omit<SharedFileRecord, 'bytes'>[] }> {
  // Taken once, so that all files of a batch carry the same time.
  const receivedAt = Date.now()
  const staged: SharedFileRecord[] = []
  for (const { blob, name, mimeType } of items) {
    // Items without a blob are passed over silently; `records` tells what was really kept.
    if (blob && typeof blob.size === 'number') {
      staged.push({
        id: generateId(),
        batchId,
        name: name || 'shared-file',
        mimeType: mimeType || blob.type || 'application/octet-stream',
        size: blob.size,
        receivedAt,
        bytes: await blob.arrayBuffer(),
      })
    }
  }
  if (staged.length) {
    // Opened only after all bytes are read: an IndexedDB transaction closes by itself while other
    // work is awaited.
    const transaction = (await syncDb.open()).transaction('shareStaging', 'readwrite')
    try {
      for (const record of staged) await transaction.store.put(record)
      await transaction.done
    } catch (error) {
      transaction.done.catch(() => {}) // The transaction rejects with the same failure once more.
      // The transaction's own error comes first, as it tells why everything was rolled back.
      throw transaction.error ?? error ?? new Error('share-staging put failed')
    }
    eventBus.publish('share:staged-changed')
  }
  return { batchId, records: staged.map(({ bytes, ...record }) => record) }
}

const toStagedFile = ({ bytes, ...record }: SharedFileRecord): StagedFile => ({
  ...record,
  blob: new Blob([bytes], { type: record.mimeType }),
})

/**
 * Records without a time count as 0 and come first.
 */
const byAge = (a: StagedFile, b: StagedFile) => (a.receivedAt ?? 0) - (b.receivedAt ?? 0)

/** The files of one sharing, the oldest first. */
export async function readShareBatch(batchId: string | null | undefined): Promise<StagedFile[]> {
  if (!batchId) return []
  const records = await (await syncDb.open()).getAllFromIndex('shareStaging', 'batchId', batchId)
  return records.map(toStagedFile).sort(byAge)
}

/** Every file that has no place yet. */
export const listStagedFiles = async (): Promise<StagedFile[]> =>
  (await (await syncDb.open()).getAll('shareStaging')).map(toStagedFile).sort(byAge)

export async function removeStagedFile(id: string): Promise<void> {
  // Deleting an id that isn't there is no error, and the event still goes out.
  await (await syncDb.open()).delete('shareStaging', id)
  eventBus.publish('share:staged-changed')
}
