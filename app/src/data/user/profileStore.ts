import { createStore } from 'zustand/vanilla'
import { keyValueStore } from '@/shared/services/keyValueStore'
import type { UserProfile } from './userProfile'

/** The profile of whoever is signed in; null until it is read, and for people without an account. */
export const profileStore = createStore<{ profile: UserProfile | null }>(() => ({ profile: null }))

const keyOf = (uid: string) => `profile.${uid}`

export const clearProfile = (): void => profileStore.setState({ profile: null })

/** Shows a profile and keeps it: papers carry the sender's name offline too. */
export function keepProfile(profile: UserProfile): void {
  profileStore.setState({ profile })
  keyValueStore.setItem(keyOf(profile.uid), JSON.stringify(profile)).catch(() => {}) // This is only a copy.
}

/** Reads what this device knows of a profile, for the time without a network. */
export async function readKeptProfile(uid: string): Promise<void> {
  const kept = await keyValueStore.getItem(keyOf(uid)).catch(() => null)
  if (kept) profileStore.setState({ profile: JSON.parse(kept) as UserProfile })
}
