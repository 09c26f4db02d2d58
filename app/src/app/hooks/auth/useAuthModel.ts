import { useEffect, useMemo } from 'react'
import { signOutHere, startAuth, useAuthState } from '@/data/auth'
import type { AuthSlice } from '@/shared/contexts/appContexts'

const actions: AuthSlice['auth']['actions'] = { signOut: signOutHere }

/** Who is signed in, as the device knows it: no screen waits for the server to say so. */
export function useAuthModel(): AuthSlice {
  const { status, user } = useAuthState()
  useEffect(() => void startAuth(), [])
  return useMemo(() => ({ auth: { status, user, actions } }), [status, user])
}
