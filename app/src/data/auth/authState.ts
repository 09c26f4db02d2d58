import type { Session, User } from '@supabase/supabase-js'
import { useStore } from 'zustand'
import { createStore } from 'zustand/vanilla'
import { getSetting, setSetting } from '@/shared/services/settings'
import { localUid } from '@/shared/utils/localUid'
import { trimmedText } from '@/shared/utils/shape'
import { evaluateAuthStatus } from './aalGate'
import { subscribeToStoredSession } from './authStorage'
import { readEndedSession, readStoredSession } from './storedSession'

export interface AppUser {
  uid: string
  email?: string
  displayName: string
  fullName: string
  photoURL: string | null
  /** Runs this installation, as the session says: the server looks at the account itself. */
  isAdmin?: boolean
}

/** "expired": the server ended the session. The data stays, and signing in again goes on with it. */
export type AuthStatus = 'signedOut' | 'mfaChallenge' | 'signedIn' | 'expired'

export interface AuthState {
  status: AuthStatus
  /** The account of the session, even if that has expired; null when signed out. */
  user: AppUser | null
  /** False until the session was read from the device, soon after the start. */
  isKnown: boolean
}

const signedOut: AuthState = { status: 'signedOut', user: null, isKnown: true }
const store = createStore<AuthState>(() => ({ ...signedOut, isKnown: false }))
const lastUserKey = 'auth.lastUid'

export function toAppUser({ id, email, user_metadata: details = {}, app_metadata }: User): AppUser {
  const fullName = trimmedText(details.full_name) || trimmedText(details.name)
  const displayName = trimmedText(details.displayName) || trimmedText(details.display_name) || fullName
  return {
    uid: id,
    ...(email && { email }),
    displayName: displayName || (email?.split('@')[0] ?? ''),
    fullName: fullName || displayName,
    photoURL: trimmedText(details.photoURL) || trimmedText(details.avatar_url) || null,
    ...(app_metadata?.role === 'admin' && { isAdmin: true }),
  }
}

async function describe(session: Session | null): Promise<AuthState> {
  if (session) {
    return {
      status: await evaluateAuthStatus(async () => session),
      user: toAppUser(session.user),
      isKnown: true,
    }
  }
  const ended = await readEndedSession()
  return ended ? { status: 'expired', user: toAppUser(ended), isKnown: true } : signedOut
}

export type AuthEvent = 'INITIAL_SESSION' | 'SIGNED_IN' | 'SIGNED_OUT' | 'TOKEN_REFRESHED' | 'USER_UPDATED'
type AuthListener = (user: AppUser | null, event: AuthEvent, session: Session | null) => void

const listeners = new Set<AuthListener>()
let current: Session | null = null

function nameChange(before: Session | null, after: Session | null): AuthEvent | null {
  if (before?.user.id !== after?.user.id) return after ? 'SIGNED_IN' : 'SIGNED_OUT'
  if (before?.access_token !== after?.access_token) return 'TOKEN_REFRESHED'
  return JSON.stringify(before?.user) === JSON.stringify(after?.user) ? null : 'USER_UPDATED'
}

const tell = (listener: AuthListener, event: AuthEvent) =>
  listener(current && toAppUser(current.user), event, current)

let reading: Promise<void> = Promise.resolve()

/** Reads the session, one call after the other, so that an older answer never comes last. */
function readAgain(): Promise<void> {
  reading = reading.then(async () => {
    const session = await readStoredSession()
    const state = await describe(session)
    const event = nameChange(current, session)
    current = session
    if (state.status === 'signedIn') setSetting(lastUserKey, state.user?.uid)
    if (JSON.stringify(state) !== JSON.stringify(store.getState())) store.setState(state, true)
    if (event) {
      for (const listener of listeners) tell(listener, event)
    }
  })
  return reading
}

let starting: Promise<void> | undefined

/** Settles once it is known who is signed in. Asks the device alone, never the server. */
export function startAuth(): Promise<void> {
  if (!starting) {
    subscribeToStoredSession(() => void readAgain())
    starting = readAgain()
  }
  return starting
}

/** Settles when the last change of the session has arrived here. */
export const authSettled = async () => {
  await startAuth()
  await reading
}

/** Hears first who is signed in now, then of every change, in any tab. Answers how to stop. */
export function subscribeToAuthState(listener: AuthListener): () => void {
  let isActive = true
  void startAuth().then(() => {
    if (!isActive) return
    listeners.add(listener)
    tell(listener, 'INITIAL_SESSION')
  })
  return () => {
    isActive = false
    listeners.delete(listener)
  }
}

export const getAuthState = (): AuthState => store.getState()
export const subscribeToAuth = (listener: (state: AuthState) => void) => store.subscribe(listener)
export const useAuthState = (): AuthState => useStore(store)

const uidOf = ({ status, user }: AuthState) => (status === 'mfaChallenge' ? null : (user?.uid ?? null))

/** Who is signed in, also while their session has to be renewed. */
export const getCurrentUid = (): string | null => uidOf(store.getState())
export const useCurrentUid = (): string | null => useStore(store, uidOf)

/** Says who acts where nobody signs in: an assistant, on behalf of the person who gave it a key. */
export const actAs = (user: AppUser): void =>
  store.setState({ status: 'signedIn', user, isKnown: true }, true)

/** Who owns a record that is made now. */
export const actingUid = (): string => getCurrentUid() ?? localUid

/** Whether a record belongs to the person at this device, whether they made it before they signed in or after. */
export const isMine = (uid: string | null | undefined): boolean =>
  uid === localUid ||
  (Boolean(uid) && uid === (getCurrentUid() ?? getSetting<string | null>(lastUserKey, null)))
