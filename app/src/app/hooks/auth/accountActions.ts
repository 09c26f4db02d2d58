import { refreshSharedProjects } from '@/core/collab'
import { setPreferences } from '@/core/state'
import { getAuthState, signOutHere } from '@/data/auth'
import { authService } from '@/data/auth/authService'
import { syncEngine, syncEngineState } from '@/data/sync'
import { clearProfile, keepProfile } from '@/data/user/profileStore'
import { userProfileService } from '@/data/user/userProfileService'
import type { ProfileChanges } from '@/shared/contexts/appContexts'
import { pause } from '@/shared/utils/pause'

export { changeEmail, deleteAccount } from '@/data/auth/accountChanges'

const longestFlushMs = 5000

/** What still waits for the cloud gets a moment to go. */
export async function signOut({ clearData = false }: { clearData?: boolean } = {}): Promise<boolean> {
  if (syncEngineState.pendingCount > 0 && navigator.onLine !== false) {
    const limit = pause(longestFlushMs)
    await Promise.race([Promise.allSettled([syncEngine.flushNow(), refreshSharedProjects()]), limit])
  }
  if (clearData) return (await import('../../removeDeviceData')).removeDeviceData()
  await signOutHere()
  clearProfile()
  return true
}

/** The name and picture stand in the account too, from where other devices have them at once. */
export async function updateProfile({ licenses, ...changes }: ProfileChanges): Promise<void> {
  const { user } = getAuthState()
  const profile = await userProfileService.updateProfileData(user?.uid, changes)
  if (!profile) throw new Error('The profile could not be saved')
  keepProfile(profile)
  if (licenses) setPreferences({ licenses })
  const { displayName, photoURL } = changes
  await authService.updateProfile(user, {
    ...(displayName !== undefined && { displayName }),
    ...(photoURL !== undefined && { photoURL }),
  })
}
