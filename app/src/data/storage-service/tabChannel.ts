import { groupBy } from '@common/groupBy'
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
  serial: number
  records: readonly RecordName[]
  /** Records of which the tab kept its own value over one that another tab had saved. */
  overruled: readonly RecordName[]
}

interface TabListeners {
  onSaved: (notice: SaveNotice) => void
  /** Another tab wipes the device. */
  onReset: () => void
}

/** Tells the other tabs which records were saved, and hears it from them. */
export function openTabChannel({ onSaved, onReset }: TabListeners) {
  let channel = openBroadcastChannel(storageNames.broadcastChannel)
  const tab = generateId()
  /** All saves up to this one are known here. */
  let known = 0
  const ahead = new Set<number>()
  /** Ids by list. One text for each record would take longer to make than a long import to write. */
  const ownSaves = new Map<string, Set<string | undefined>>()

  if (channel) {
    channel.onmessage = ({ data }: MessageEvent<unknown>) => {
      if (!isRecord(data) || data.tab === tab) return
      if (data.type === 'saved') onSaved(data as unknown as SaveNotice)
      if (data.type === 'reset') onReset()
    }
  }

  /** Each save counts one up, so one that is missing shows. */
  function noteSave(serial: number) {
    if (serial > known) ahead.add(serial)
    while (ahead.delete(known + 1)) known++
  }

  return {
    noteSave,
    /** Notes that this window has read everything up to a save. */
    noteRead(serial: number) {
      known = Math.max(known, serial)
      noteSave(serial)
    },
    getKnown: () => known,
    announceSaved(written: readonly StateChange[], serial: number, overruled: readonly RecordName[]) {
      const records = written.map(nameOf)
      channel?.postMessage({ type: 'saved', tab, serial, records, overruled })
      for (const [key, names] of groupBy(records, (name) => name.key)) {
        const ids = ownSaves.get(key) ?? new Set()
        ownSaves.set(key, ids)
        for (const { id } of names) ids.add(id)
      }
    },
    /** Whether this tab has saved the record before. */
    isOwn: ({ key, id }: RecordName) => ownSaves.get(key)?.has(id) === true,
    announceReset: () => channel?.postMessage({ type: 'reset', tab }),
    close() {
      channel?.close()
      channel = null // a save may still be under way
    },
  }
}
