import { type AppUser, askToSignOut, consentMirror, readCloudSyncConsent } from '@/data/auth'
import { loadBackendClient } from '@/data/backendClient'
import { watchRows } from '@/data/sync/listeners/watchRows'
import { createBackendSyncServer } from '@/data/sync/rows/backendSyncServer'
import { uploadToBucket } from '@/data/sync/side-effects/uploadToBucket'
import type { SyncSession } from '@/data/sync/startSync'
import { loadProfile } from '@/data/user/userProfileService'
import { reportError } from '@/shared/services/logger'
import { getSetting, setSetting } from '@/shared/services/settings'
import { connectSync } from './connectSync'

const deviceKey = 'sync.deviceId'
const longestConsentMs = 5000

/** Made at the first sign-in; before that nobody has to tell this device from others. */
function readDeviceId(): string {
  const id = getSetting<string | null>(deviceKey, null) ?? crypto.randomUUID()
  setSetting(deviceKey, id)
  return id
}

export async function startAccountSync({ uid, email, displayName }: AppUser): Promise<SyncSession | null> {
  void loadProfile(uid)
  try {
    const client = await loadBackendClient()
    if (!client) return null
    const deviceId = readDeviceId()
    // Unasked for, the first records would be refused.
    const limit = new Promise((resolve) => setTimeout(resolve, longestConsentMs))
    await Promise.race([readCloudSyncConsent(uid), limit])
    return connectSync({
      uid,
      name: email ?? displayName,
      deviceId,
      server: createBackendSyncServer(client, uid),
      watch: (onNews) => watchRows(client, { uid, deviceId }, onNews),
      mayLeaveDevice: () => !['missing', 'withdrawn'].includes(consentMirror.get().status),
      signOut: askToSignOut,
      upload: (file, place) => uploadToBucket(client, file, place),
    })
  } catch (error) {
    reportError({ message: 'Sync could not be connected', error, source: 'startAccountSync' })
    return null
  }
}
