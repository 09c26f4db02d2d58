import { keepOwnContact } from '@/core/contacts'
import { SYNC_EVENTS, syncEngine } from '@/data/sync'
import { hasFetchedAll } from '@/data/sync/listeners/initialLoads'
import { profileStore } from '@/data/user/profileStore'
import type { UserProfile } from '@/data/user/userProfile'
import { getSetting, setSetting } from '@/shared/services/settings'

const settingKey = 'contacts.profile'

/** Keeps the user's own contact as their profile says it. */
export function followProfile(uid: string): void {
  const take = () => {
    const { profile } = profileStore.getState()
    // A new device has no contacts yet: writing now would make the own one twice.
    if (profile?.uid !== uid || !hasFetchedAll(uid)) return
    const before = getSetting<UserProfile | null>(settingKey, null)
    if (JSON.stringify(before) === JSON.stringify(profile)) return
    keepOwnContact(uid, profile, before?.uid === uid ? before : null)
    setSetting(settingKey, profile)
  }
  profileStore.subscribe(take)
  syncEngine.eventTarget.addEventListener(SYNC_EVENTS.INITIAL_LOADS_COMPLETE, take)
  take()
}
