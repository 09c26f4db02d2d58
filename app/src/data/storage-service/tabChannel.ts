import type { StateChange } from '@/data/persistence'
import { storageNames } from '@/shared/services/storageNames'
import { generateId } from '@/shared/utils/generateId'
import { isRecord } from '@/shared/utils/plain'

/** Names one saved record, and the save on which its writer had built. */
export interface NamedRecord {
  kind: StateChange['kind']
  key: string
  id?: string
  base: number
}

export interface SaveNotice {
  revision: number
  records: readonly NamedRecord[]
}

export interface TabListeners {
  onSaved: (notice: SaveNotice) => void
  /** Another tab wipes the device. */
  onReset: () => void
}

/** Tells the other tabs which records were saved, and hears it from them. */
export function openTabChannel({ onSaved, onReset }: TabListeners) {
  if (typeof BroadcastChannel === 'undefined')
    return { postSaved: () => {}, postReset: () => {}, close: () => {} }
  const channel = new BroadcastChannel(storageNames.broadcastChannel)
  const tab = generateId()
  channel.onmessage = ({ data }: MessageEvent<unknown>) => {
    if (!isRecord(data) || data.tab === tab) return
    if (data.type === 'saved') onSaved(data as unknown as SaveNotice)
    if (data.type === 'reset') onReset()
  }
  return {
    postSaved: (notice: SaveNotice) => channel.postMessage({ type: 'saved', tab, ...notice }),
    postReset: () => channel.postMessage({ type: 'reset', tab }),
    close: () => channel.close(),
  }
}
