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

/** Tells the other tabs which records were saved, and hears it from them. */
export function openTabChannel(onSaved: (notice: SaveNotice) => void) {
  if (typeof BroadcastChannel === 'undefined') return { post: () => {}, close: () => {} }
  const channel = new BroadcastChannel(storageNames.broadcastChannel)
  const tab = generateId()
  channel.onmessage = ({ data }: MessageEvent<unknown>) => {
    if (isRecord(data) && data.type === 'saved' && data.tab !== tab) onSaved(data as unknown as SaveNotice)
  }
  return {
    post: (notice: SaveNotice) => channel.postMessage({ type: 'saved', tab, ...notice }),
    close: () => channel.close(),
  }
}
