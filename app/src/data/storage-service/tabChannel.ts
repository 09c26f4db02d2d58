import type { StateChange } from '@/data/persistence'
import { openBroadcastChannel } from '@/shared/services/openBroadcastChannel'
import { storageNames } from '@/shared/services/storageNames'
import { generateId } from '@/shared/utils/generateId'
import { isRecord } from '@/shared/utils/plain'

export interface RecordName {
  kind: StateChange['kind']
  /** The record's list in the state, as in "projects", or the key of a single value. */
  key: string
  id?: string
}

export const nameOf = (change: StateChange): RecordName => ({
  kind: change.kind,
  key: change.key,
  id: change.kind === 'record' ? change.id : undefined,
})
export const recordKey = ({ key, id }: { key: string; id?: string }): string => (id ? `${key}/${id}` : key)

/** A save of another tab. */
export interface SaveNotice {
  revision: number
  /** Each saved record, with the save on which its writer had built. */
  records: readonly (RecordName & { base: number })[]
}

interface TabListeners {
  onSaved: (notice: SaveNotice) => void
  /** Another tab wipes the device. */
  onReset: () => void
}

/**
 * Tells the other tabs which records were saved, and hears it from them. Each save names what it built on, so
 * that a tab can tell when its own edits were not seen by a later writer.
 */
export function openTabChannel({ onSaved, onReset }: TabListeners) {
  let channel = openBroadcastChannel(storageNames.broadcastChannel)
  const tab = generateId()
  let newest = 0
  let loaded = 0
  const builtOn = new Map<string, number>()
  const ownSaves = new Map<string, number>()

  if (channel)
    channel.onmessage = ({ data }: MessageEvent<unknown>) => {
      if (!isRecord(data) || data.tab === tab) return
      if (data.type === 'saved') onSaved(data as unknown as SaveNotice)
      if (data.type === 'reset') onReset()
    }

  return {
    noteLoaded(revision: number) {
      loaded = revision
      newest = revision
    },
    /** The newest save that this tab knows of. */
    getNewest: () => newest,
    announceSaved(written: readonly StateChange[], revision: number) {
      const records = written.map((change) => {
        const name = nameOf(change)
        return { ...name, base: builtOn.get(recordKey(name)) ?? loaded }
      })
      channel?.postMessage({ type: 'saved', tab, revision, records })
      newest = Math.max(newest, revision)
      for (const name of records) {
        builtOn.set(recordKey(name), revision)
        if (name.kind !== 'order') ownSaves.set(recordKey(name), revision)
      }
    },
    /** Whether the writer did not know of this tab's last save of the record. */
    isUnseen: (name: RecordName, base: number) => (ownSaves.get(recordKey(name)) ?? 0) > base,
    noteTaken(changes: readonly StateChange[], revision: number) {
      newest = Math.max(newest, revision)
      for (const change of changes) {
        builtOn.set(recordKey(nameOf(change)), revision)
        ownSaves.delete(recordKey(nameOf(change)))
      }
    },
    announceReset: () => channel?.postMessage({ type: 'reset', tab }),
    close() {
      channel?.close()
      channel = null // a save may still be under way
    },
  }
}
