import { subscribeToChanges } from '@/core/records'
import { getAppState } from '@/core/state'
import { consentMirror, getCurrentUid, startAuth, subscribeToAuth } from '@/data/auth'
import { consentStore } from '@/data/auth/cloudSyncConsent'
import { reportError } from '@/shared/services/logger'

/** Whoever syncs has a copy of their own events on the server. For all others nothing of it is loaded. */
export default async function mirrorCalendar(): Promise<void> {
  await startAuth()
  let mirrored: string | null = null
  let stop: Promise<() => void> | null = null

  const start = async () => {
    const { mirrorEvents } = await import('@/data/calendar/services/mirrorEvents')
    return mirrorEvents(getAppState().calendarEvents, (listener) =>
      subscribeToChanges((changes, { received }) => {
        if (!received) listener(changes)
      }),
    )
  }
  const follow = () => {
    const uid = consentMirror.get().status === 'granted' ? getCurrentUid() : null
    if (uid === mirrored) return
    mirrored = uid
    void stop?.then((end) => end())
    stop = uid
      ? start().catch((error: unknown) => {
          reportError({ message: 'The calendar could not be mirrored', error, source: 'mirrorCalendar' })
          return () => {}
        })
      : null
  }
  subscribeToAuth(follow)
  consentStore.subscribe(follow)
  follow()
}
