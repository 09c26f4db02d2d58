import { useEffect, useMemo } from 'react'
import { useStore } from 'zustand'
import { usePreference } from '@/core/state'
import { startAuth, useAuthState } from '@/data/auth'
import { profileStore } from '@/data/user/profileStore'
import type { AuthSlice } from '@/shared/contexts/appContexts'

type Actions = AuthSlice['auth']['actions']

// The actions are loaded when one of them is used: people without an account never need them.
const load = () => import('./accountActions')
const actions: Actions = {
  signOut: async (options) => (await load()).signOut(options),
  updateProfile: async (changes) => (await load()).updateProfile(changes),
  changeEmail: async (...proof) => (await load()).changeEmail(...proof),
  deleteAccount: async (...proof) => (await load()).deleteAccount(...proof),
}

/** Who is signed in, as the device knows it: no screen waits for the server to say so. */
export function useAuthModel(): AuthSlice {
  const { status, user } = useAuthState()
  const { profile } = useStore(profileStore)
  const licenses = usePreference<readonly string[] | undefined>('licenses', undefined)
  useEffect(() => void startAuth(), [])
  return useMemo(() => {
    const userProfile = profile && profile.uid === user?.uid ? { ...profile, licenses: licenses ?? [] } : null
    return { auth: { status, user, userProfile, actions } }
  }, [status, user, profile, licenses])
}
