import { createStore } from 'zustand/vanilla'
import { needBackendClient } from '@/data/backendClient'
import { reportError } from '@/shared/services/logger'
import { getFreshSession } from './session'

export type ConsentStatus = 'granted' | 'withdrawn' | 'missing' | 'unknown'

export interface CloudSyncConsent {
  uid: string | null
  /** "unknown" until the server has answered, and while it can't be reached. */
  status: ConsentStatus
  grantedAt: string | null
  withdrawnAt: string | null
  privacyPolicyVersion: string | null
  isLoading: boolean
}

export const nothingKnown: CloudSyncConsent = {
  uid: null,
  status: 'unknown',
  grantedAt: null,
  withdrawnAt: null,
  privacyPolicyVersion: null,
  isLoading: false,
}
const freshFor = 5 * 60_000
export const consentStore = createStore<CloudSyncConsent>(() => nothingKnown)
let readAt = 0

/** What is known of the consent without waiting for the network. Sync lets "unknown" through. */
export const consentMirror = {
  get: (): Pick<CloudSyncConsent, 'status' | 'uid' | 'grantedAt'> => {
    const { status, uid, grantedAt } = consentStore.getState()
    return { status, uid, grantedAt }
  },
  set({ status, uid }: { status: ConsentStatus; uid: string | null }) {
    const known = consentStore.getState()
    consentStore.setState({ ...(known.uid === uid ? known : nothingKnown), uid, status })
  },
  clear() {
    readAt = 0
    consentStore.setState(nothingKnown, true)
  },
}

interface ConsentRow {
  granted_at: string
  withdrawn_at: string | null
  privacy_policy_version: string
}

async function readNewest(uid: string): Promise<ConsentRow | null> {
  const session = await getFreshSession()
  const client = await needBackendClient()
  // Consents from the sign-up are recorded first, or people would be asked again.
  const { recordSignUpConsents } = await import('./consents')
  await recordSignUpConsents(session, () => client.auth.updateUser({ data: { consents: null } }))
  const { data, error } = await client
    .from('user_consents')
    .select('granted_at, withdrawn_at, privacy_policy_version')
    .eq('uid', uid)
    .eq('consent_type', 'cloud_sync')
    .order('granted_at', { ascending: false })
    .limit(1)
    .maybeSingle<ConsentRow>()
  if (error) throw error
  if (!data) {
    // A session that was ended elsewhere sees no rows either. Its owner may well have agreed.
    const caller = await client.auth.getUser()
    if (caller.error) throw caller.error
  }
  return data
}

let reading: Promise<void> = Promise.resolve()

/** Asks the server for the newest consent of this person; while the answer is fresh, only when forced to. */
export async function readCloudSyncConsent(uid: string | null, { force = false } = {}): Promise<void> {
  if (!uid) return consentMirror.clear()
  const known = consentStore.getState()
  const isSame = known.uid === uid
  if (isSame && known.isLoading && !force) return reading
  if (isSame && Date.now() - readAt < freshFor && !force) return
  reading = ask(uid, isSame ? known : nothingKnown)
  return reading
}

async function ask(uid: string, known: CloudSyncConsent): Promise<void> {
  consentStore.setState({ ...known, uid, isLoading: true })
  const set = (found: Partial<CloudSyncConsent>) => {
    // Somebody else may have signed in meanwhile.
    if (consentStore.getState().uid === uid) consentStore.setState({ ...found, isLoading: false })
  }
  try {
    const row = await readNewest(uid)
    readAt = Date.now()
    set({
      status: !row ? 'missing' : row.withdrawn_at ? 'withdrawn' : 'granted',
      grantedAt: row?.granted_at ?? null,
      withdrawnAt: row?.withdrawn_at ?? null,
      privacyPolicyVersion: row?.privacy_policy_version ?? null,
    })
  } catch (error) {
    set({})
    if (navigator.onLine === false) return
    reportError({
      message: 'Failed to fetch cloud-sync consent',
      error,
      source: 'useCloudSyncConsent.queryFn',
    })
  }
}
