/*
 * Sets up the connectivity toasts and the install listener first, then assesses how well storage
 * lasts, logs what was found, and finally asks for persistence.
 */
import { assessStoragePersistence, requestPersistentStorage, retryPersistentStorage } from '@/data/integrity'
import { translate } from '@/i18n'
import { reportWarn } from '@/shared/services/logger'
import { showToast } from '@/shared/services/showToast'
import { installConnectivityToasts } from '../connectivityToasts'

/** Asks for lasting storage and warns where the data would not outlive the session. */
export async function watchStorage(): Promise<void> {
  installConnectivityToasts()
  // Added before the first await, so an installation during the assessment is not missed.
  window.addEventListener('appinstalled', () => void retryPersistentStorage('installed'))
  const { isPrivate, sessionInfo, warnings } = await assessStoragePersistence()
  for (const message of warnings) reportWarn({ message, source: 'watchStorage' })
  // `isNewSession` keeps the toast from coming back within a session already known.
  if (isPrivate && sessionInfo.isNewSession)
    showToast({
      type: 'warning',
      title: translate('storage.private', 'Private window'),
      message: translate(
        'storage.privateMessage',
        'Your data may be gone when you close this window. Save a backup before you do.',
      ),
      duration: 10_000,
    })
  await requestPersistentStorage()
}
