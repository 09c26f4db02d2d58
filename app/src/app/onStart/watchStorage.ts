/*
 * Checks at the start how well the browser keeps data, logs what it finds and shows a message in
 * private windows. The request for lasting storage comes last and waits until the state holds a
 * project.
 */
import { subscribeToRecords } from '@/core/records'
import { getAppState } from '@/core/state'
import { assessStoragePersistence, requestPersistentStorage, retryPersistentStorage } from '@/data/integrity'
import { translate } from '@/i18n'
import { reportWarn } from '@/shared/services/logger'
import { showToast } from '@/shared/services/showToast'

/** Asks for lasting storage and warns where the data would not outlive the session. */
export default async function watchStorage(): Promise<void> {
  window.addEventListener('appinstalled', () => void retryPersistentStorage('installed'))
  const { isPrivate, canPersist, sessionInfo, warnings } = await assessStoragePersistence()
  for (const message of warnings) reportWarn({ message, source: 'watchStorage' })
  // Asked once per session, so a reload does not repeat the message. If nothing can be stored at
  // all, the toast persists instead of leaving after ten seconds.
  if (isPrivate && sessionInfo.isNewSession) {
    showToast({
      type: 'warning',
      title: canPersist
        ? translate('storage.private', 'Private window')
        : translate('storage.refused', 'Storage is blocked'),
      message: canPersist
        ? translate(
            'storage.privateMessage',
            'Your data may be gone when you close this window. Save a backup before you do.',
          )
        : translate(
            'storage.refusedMessage',
            'Your browser keeps nothing from this page. Allow its cookies and site data, then reload.',
          ),
      duration: 10_000,
      persist: !canPersist,
    })
  }
  askForLastingStorage()
}

/** Firefox asks the person, who has nothing to keep before the first project. */
function askForLastingStorage(): void {
  if (getAppState().projects.length) {
    void requestPersistentStorage()
    return
  }
  // Looks at the state again instead of asking right away, since a change to projects can also
  // leave the list empty. The old subscription ends first, so there is one at a time.
  const stop = subscribeToRecords(['projects'], () => {
    stop()
    askForLastingStorage()
  })
}
