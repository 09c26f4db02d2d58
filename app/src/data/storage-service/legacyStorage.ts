import { reportWarn } from '@/shared/services/logger'
import { storageNames } from '@/shared/services/storageNames'
import { isRecord } from '@/shared/utils/plain'
import type { AppState } from '@/types'

/** Copies of the state in local storage, which versions before the main database kept. */

const isSwitchedOn = () =>
  (globalThis as { ENABLE_LEGACY_STORAGE_WRITES?: unknown }).ENABLE_LEGACY_STORAGE_WRITES === true

function isQuotaFailure(error: unknown): boolean {
  const { name, code } = (error ?? {}) as { name?: unknown; code?: unknown }
  return name === 'QuotaExceededError' || code === 22 || code === 1014
}

export function writeLegacyBackups(state: unknown): void {
  if (!isSwitchedOn() || typeof localStorage === 'undefined') return
  try {
    const text = JSON.stringify(state)
    for (const key of storageNames.legacyStateKeys) localStorage.setItem(key, text)
  } catch (error) {
    reportWarn({
      message: isQuotaFailure(error)
        ? 'Legacy localStorage backup unavailable — data exceeds quota limit'
        : 'Legacy localStorage backup write failed',
      error,
      source: 'legacyStorage.writeLegacyBackups',
    })
  }
}

export function readLegacyBackup(): AppState | null {
  for (const key of storageNames.legacyStateKeys) {
    try {
      const state: unknown = JSON.parse(localStorage.getItem(key) ?? 'null')
      if (isRecord(state)) return state as AppState
    } catch {
      // Blocked storage or a damaged copy: the other key may still be sound.
    }
  }
  return null
}
