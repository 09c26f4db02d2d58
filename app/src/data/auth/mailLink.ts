import type { Session } from '@supabase/supabase-js'
import { createSeparateClient } from '@/data/backendClient'
import { keyValueStore } from '@/shared/services/keyValueStore'
import { evaluateAuthStatus } from './aalGate'
import { findAskedMail, findSignUps, forgetAskedMail } from './askedMails'
import { needClient } from './authService'
import { rememberMe } from './authStorage'
import { getFreshSession } from './session'
import { endOnServer } from './signOutHere'
import { readClaims, readStoredSession } from './storedSession'
import { forgetWaitingLink, letLinkWait } from './waitingLink'

export type MailLinkType = 'signup' | 'recovery' | 'email_change'

export interface MailLink {
  token_hash: string
  type: MailLinkType
}

interface LinkState {
  mailLink?: string
}

/** What a mail's link brought along. The page takes it out of the address before it loads anything. */
export function takeMailLink(): MailLink | null {
  const { mailLink, ...state } = (history.state ?? {}) as LinkState
  const parameters = new URLSearchParams(mailLink ?? location.search)
  history.replaceState(state, '', location.pathname)
  const token_hash = parameters.get('token_hash')
  const type = parameters.get('type')
  const isKnown = type === 'signup' || type === 'recovery' || type === 'email_change'
  return token_hash && isKnown ? { token_hash, type } : null
}

export interface OpenedLink {
  /** Null for a new address: it changes the account that is signed in here. */
  session: Session | null
  email: string
  /** This device asked for a mail to this address, or nobody is signed in by the link. */
  isExpected: boolean
  /** Where the person was when they asked. */
  from: string
  /** The account has no password that its owner is known to have chosen, or one that was forgotten. */
  needsPassword: boolean
}

const beganAsRecovery = ({ access_token }: Session) =>
  (readClaims(access_token).amr as { method?: string }[] | undefined)?.some(
    ({ method }) => method === 'recovery',
  ) ?? false

/** Uses the link, and leaves who is signed in here as it is: the link may be of somebody else's account. */
export async function openMailLink(link: MailLink): Promise<OpenedLink> {
  const client = await createSeparateClient()
  const own = link.type === 'email_change' ? await getFreshSession().catch(() => null) : null
  const proof = { ...link, sign_ups: await findSignUps(), access_token: own?.access_token }
  const { data, error } = await client.auth.verifyOtp(proof)
  if (error) throw error
  const { session, user } = data
  if (!user) throw new Error('The link belongs to no account')
  const email = user.email ?? ''
  const asked = await findAskedMail(email)
  return {
    session,
    email,
    isExpected: Boolean(asked) || !session,
    from: asked?.from ?? (session ? '/' : '/settings?section=account'),
    needsPassword: link.type === 'recovery' || (session !== null && beganAsRecovery(session)),
  }
}

/** Makes another session that of this device. Handed over as it is, its times would be those of another clock. */
export async function adoptSession({ refresh_token }: Session): Promise<void> {
  const { error } = await (await needClient()).auth.refreshSession({ refresh_token })
  if (error) throw error
}

/** Signs in here with the session of a link. */
export async function enterByLink(session: Session): Promise<void> {
  // Another link may still wait here for a password. The next one is chosen for this account.
  await forgetWaitingLink()
  const running = await readStoredSession()
  rememberMe.set(true)
  await adoptSession(session)
  // This device has a new session. Should the old one go on, it does no harm here.
  if (running) await endOnServer(running).catch(() => {})
}

export async function acceptMailLink({ session, email, needsPassword }: OpenedLink): Promise<void> {
  if (session) {
    // A second factor is asked for once somebody is signed in, and a new password needs it.
    const asksFactor = (await evaluateAuthStatus(async () => session)) === 'mfaChallenge'
    await (needsPassword && !asksFactor ? letLinkWait(session) : enterByLink(session))
  } else {
    const running = await readStoredSession()
    if (running) await adoptSession(running) // It names the account's new address from now on.
  }
  await forgetAskedMail(email)
}

export async function declineMailLink({ session }: OpenedLink): Promise<void> {
  if (session) await endOnServer(session)
}

const inviteKey = 'pending_invite_id'

/** Somebody who has to sign in first comes back to their invitation. */
export async function keepPendingInvite(id: string): Promise<void> {
  await keyValueStore.setItem(inviteKey, id).catch(() => {}) // The invitation is also on the dashboard.
}

/** The invitation that somebody opened before they signed in. */
export async function takePendingInviteRedirect(): Promise<string | null> {
  try {
    const id = await keyValueStore.getItem(inviteKey)
    if (!id) return null
    await keyValueStore.removeItem(inviteKey)
    return `/invites?id=${encodeURIComponent(id)}`
  } catch {
    return null // The invitation is also in the mail.
  }
}
