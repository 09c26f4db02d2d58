import { reportWarn } from '@/shared/services/logger'
import { storageNames } from '@/shared/services/storageNames'
import { generateId } from '@/shared/utils/generateId'
import { pause } from '@/shared/utils/pause'

/** Finds out whether what is stored here will still be there tomorrow. */

export type PrivateModeReason =
  | 'quota'
  | 'quota_error'
  | 'storage'
  | 'storage_unavailable'
  | 'indexeddb_blocked'
  | 'indexeddb_error'
  | 'filesystem_restricted'

export interface PrivateMode {
  isPrivate: boolean
  reason: PrivateModeReason | null
}

/** Private windows get less room than this. */
const smallestQuota = 120_000_000
const testKey = `${storageNames.localPrefix}storage-test`
const sessionKey = `${storageNames.localPrefix}session-id`
const testDatabase = '__privacy_test_db'
const defaultRetestDelayMs = 500

async function testQuota(): Promise<PrivateModeReason | null> {
  if (!navigator.storage?.estimate) return null
  try {
    const { quota } = await navigator.storage.estimate()
    return quota && quota < smallestQuota ? 'quota' : null
  } catch {
    return 'quota_error'
  }
}

function testLocalStorage(): PrivateModeReason | null {
  try {
    const text = String(Date.now())
    localStorage.setItem(testKey, text)
    const isKept = localStorage.getItem(testKey) === text
    localStorage.removeItem(testKey)
    return isKept ? null : 'storage'
  } catch {
    return 'storage_unavailable'
  }
}

function testDatabases(): Promise<PrivateModeReason | null> {
  return new Promise((resolve) => {
    try {
      const request = indexedDB.open(testDatabase, 1)
      request.onsuccess = () => {
        request.result.close()
        indexedDB.deleteDatabase(testDatabase)
        resolve(null)
      }
      request.onerror = () => resolve('indexeddb_blocked')
      request.onblocked = () => resolve('indexeddb_blocked')
    } catch {
      resolve('indexeddb_error')
    }
  })
}

async function testPrivateFiles(): Promise<PrivateModeReason | null> {
  if (!navigator.storage?.getDirectory) return null
  try {
    await navigator.storage.getDirectory()
    return null
  } catch {
    return 'filesystem_restricted'
  }
}

/** Whether this looks like a private window, and by what. */
export async function detectPrivateMode(): Promise<PrivateMode> {
  for (const probe of [testQuota, testLocalStorage, testDatabases, testPrivateFiles]) {
    const reason = await probe()
    if (reason) return { isPrivate: true, reason }
  }
  return { isPrivate: false, reason: null }
}

export interface SessionRecord {
  isNewSession: boolean
  /** Local storage was emptied while this tab lived. */
  wasCleared: boolean
  sessionId: string
  lastSessionId: string | null
}

let session: SessionRecord | null = null

/** Tells whether the browser emptied its storage while this tab lived. */
export function trackSession(): SessionRecord {
  if (session) return session
  const sessionId = generateId()
  let lastSessionId: string | null = null
  let wasCleared = false
  try {
    lastSessionId = sessionStorage.getItem(sessionKey)
    wasCleared = lastSessionId !== null && localStorage.getItem(sessionKey) === null
    sessionStorage.setItem(sessionKey, sessionId)
    localStorage.setItem(sessionKey, sessionId)
  } catch (error) {
    wasCleared = true
    reportWarn({
      message: 'Session tracking failed - storage may not persist',
      error,
      source: 'privacyModeDetector.trackSession',
    })
  }
  session = { isNewSession: lastSessionId === null, wasCleared, sessionId, lastSessionId }
  return session
}

export interface StorageAssessment extends PrivateMode {
  canPersist: boolean
  persistentStorageGranted: boolean
  sessionInfo: SessionRecord
  warnings: string[]
}

function testWrite(): { canPersist: boolean; error: string | null } {
  const error = testLocalStorage()
  return { canPersist: error === null, error }
}

/** Tells whether what is saved here stays, with a warning for each doubt. */
export async function assessStoragePersistence({
  retestDelayMs = defaultRetestDelayMs,
}: {
  retestDelayMs?: number
} = {}): Promise<StorageAssessment> {
  const mode = await detectPrivateMode()
  const warnings: string[] = []
  let test = testWrite()
  if (!test.canPersist) {
    const { error } = test
    await pause(retestDelayMs)
    test = testWrite()
    if (test.canPersist) warnings.push(`Transient storage write-test failure (recovered on retest): ${error}`)
  }
  const persistentStorageGranted = (await navigator.storage?.persisted?.().catch(() => false)) === true
  const sessionInfo = trackSession()
  if (mode.isPrivate) warnings.push(`Private browsing detected: ${mode.reason}`)
  if (!test.canPersist) warnings.push(`Storage persistence issue: ${test.error}`)
  if (sessionInfo.wasCleared) warnings.push('Storage was cleared between sessions')
  return { ...mode, canPersist: test.canPersist, persistentStorageGranted, sessionInfo, warnings }
}
