import { SYNC_EVENTS, SYNC_STATUS, type SyncEvent, type SyncStatus, syncEngineState } from './syncEngineState'

export interface EnqueueOptions {
  [option: string]: unknown
}

const eventTarget = new EventTarget()

function publishConnectivity(isOnline: boolean) {
  syncEngineState.isOnline = isOnline
  syncEngineState.currentStatus = isOnline ? SYNC_STATUS.SYNCED : SYNC_STATUS.OFFLINE
  eventTarget.dispatchEvent(
    new CustomEvent(SYNC_EVENTS.STATUS_CHANGED, { detail: syncEngineState.currentStatus }),
  )
}

if (typeof window !== 'undefined') {
  publishConnectivity(navigator.onLine !== false)
  window.addEventListener('online', () => publishConnectivity(true))
  window.addEventListener('offline', () => publishConnectivity(false))
}

/**
 * The one way by which a changed or deleted record leaves the device. While nobody is signed in,
 * records stay here and every call resolves at once.
 */
export const syncEngine = {
  eventTarget,
  async enqueueChange(
    _type: string,
    _id: string,
    _data: unknown,
    _isDelete = false,
    _force = false,
    _options: EnqueueOptions = {},
  ): Promise<void> {},
  subscribe(event: SyncEvent, listener: (event: CustomEvent) => void): () => void {
    const handle = (received: Event) => listener(received as CustomEvent)
    eventTarget.addEventListener(event, handle)
    return () => eventTarget.removeEventListener(event, handle)
  },
  getStatus: (): SyncStatus => syncEngineState.currentStatus,
}
