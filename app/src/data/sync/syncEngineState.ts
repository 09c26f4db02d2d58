import type { SyncFailure } from './outbox/classifySyncError'
import type { DamagedRecord } from './syncPorts'

/** How sync goes, as screens show it. */
export const SYNC_STATUS = {
  OFFLINE: 'offline',
  SYNCING: 'syncing',
  SYNCED: 'synced',
  ERROR: 'error',
} as const
export type SyncStatus = (typeof SYNC_STATUS)[keyof typeof SYNC_STATUS]

/** What the engine tells whoever subscribed. */
export const SYNC_EVENTS = {
  STATUS_CHANGED: 'status-changed',
  REMOTE_UPDATE: 'remote-update',
  CONFLICT_DETECTED: 'conflict-detected',
  SYNC_PROGRESS: 'sync-progress',
  VALIDATION_ERROR: 'validation-error',
  INITIAL_LOAD: 'initial-load',
  INITIAL_LOADS_COMPLETE: 'initial-loads-complete',
  SYNC_DROPPED: 'sync-dropped',
  CALENDAR_SYNCED: 'calendar-synced',
} as const
export type SyncEvent = (typeof SYNC_EVENTS)[keyof typeof SYNC_EVENTS]

export interface DirtyEntity {
  data: unknown
  isDelete: boolean
}

/** How sync goes in this page, for everybody who asks. */
export const syncEngineState = {
  currentUserUid: null as string | null,
  deviceId: '',
  isOnline: typeof navigator === 'undefined' || navigator.onLine !== false,
  currentStatus: SYNC_STATUS.OFFLINE as SyncStatus,
  isProcessingOutbox: false,
  /** Records that the server may lack. */
  pendingCount: 0,
  /** How many records of a long exchange have travelled. */
  progress: null as { current: number; total: number } | null,
  /** Records that wait for the encryption password, here or in the cloud. */
  lockedCount: 0,
  /** Records in the cloud that this version can't read. */
  unreadableCount: 0,
  /** The unreadable records that are damaged. */
  damagedRecords: [] as readonly DamagedRecord[],
  /** Paths of files that the server refuses: they are on this device alone. */
  refusedFiles: [] as readonly string[],
  /** Those of them in which the server has found malware. */
  harmfulFiles: [] as readonly string[],
  /** Why nothing travels at the moment. */
  lastSyncError: null as SyncFailure | null,
  pendingDirty: new Map<string, Map<string, DirtyEntity>>(),
  pendingInitialLoads: new Set<string>(),
}
