import { loadWholeState } from '@/core/records'
import { consentMirror, signOutHere } from '@/data/auth'
import { resetAfterBackup } from '@/data/storage-service/factoryReset'
import { SYNC_STATUS, syncEngine, syncEngineState } from '@/data/sync'
import { storageService } from './boot/loadAppState'
import { downloadBackup } from './boot/storageActions'

const isAllInCloud = async () =>
  syncEngine.getStatus() === SYNC_STATUS.SYNCED &&
  syncEngineState.currentUserUid !== null &&
  syncEngineState.pendingCount === 0 &&
  consentMirror.get().status === 'granted' &&
  !JSON.stringify((await loadWholeState())()).includes('{OPFS}') // a photo that lies only here

/** Signs out and wipes this device. Answers false when the person cancelled the backup of what lies only here. */
export async function removeDeviceData(): Promise<boolean> {
  const result = await resetAfterBackup({
    saveBackup: async () => (await isAllInCloud()) || downloadBackup(),
    endSession: signOutHere,
    reset: storageService.factoryReset,
  })
  return result === 'done'
}
