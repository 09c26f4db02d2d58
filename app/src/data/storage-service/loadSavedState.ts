import { createEmptyState } from '@/data/createEmptyState'
import { listBackupFiles, readPrimaryState, type StoredState, UnknownLayoutError } from '@/data/persistence'
import { getLongLists } from '@/data/records'
import { reportError } from '@/shared/services/logger'
import { isNativePlatform } from '@/shared/services/native'
import type { AppState } from '@/types'
import type { CompanionStore } from '../storageService'
import type { BackupSource } from './deviceBackups'
import { readLegacyBackup } from './legacyStorage'
import type { Recovery } from './recoverRecords'
import type { Decrypt } from './restore'
import type { StoredStart } from './stateKeeper'
import type { StorageWarning } from './storageTexts'

export interface SavedState extends Partial<Recovery> {
  state: AppState
  source: 'device' | BackupSource | null
  warnings: StorageWarning[]
  start: StoredStart
}

async function readDatabase(): Promise<StoredState | null> {
  try {
    return await readPrimaryState(getLongLists())
  } catch (error) {
    if (error instanceof UnknownLayoutError) throw error
    return await readPrimaryState(getLongLists()) // a lost connection opens again
  }
}

/** On a first visit there is nothing to read, and the code that does so is not fetched. */
const mayHaveBackup = async () =>
  isNativePlatform() ||
  readLegacyBackup() !== null ||
  (await listBackupFiles().then(
    (names) => names.length > 0,
    () => true,
  ))

/** Finds the user's data: in the main database or, where that is empty or cannot be read, in a backup. */
export async function loadSavedState(
  decrypt: Decrypt | null,
  loadCompanions?: () => Promise<CompanionStore>,
): Promise<SavedState> {
  let found: StoredState | null = null
  let isUnreadable = false
  try {
    found = await readDatabase()
  } catch (error) {
    if (error instanceof UnknownLayoutError) throw error
    isUnreadable = true
    reportError({
      message: 'The main database could not be read',
      error,
      source: 'storageService.loadState',
    })
  }

  if (!found && !isUnreadable && !(await mayHaveBackup()))
    return { state: createEmptyState(), source: null, warnings: [], start: { revision: null, stored: {} } }
  const { openSavedState } = await import('./openSavedState')
  return openSavedState(found, isUnreadable, decrypt, loadCompanions)
}
