import type { Session } from '@supabase/supabase-js'
import { createSeparateClient } from '@/data/backendClient'
import { keyValueStore } from '@/shared/services/keyValueStore'
import { findAskedMail, forgetAskedMail } from './askedMails'
import { needClient } from './authService'
import { rememberMe } from './authStorage'
import { endOnServer } from './signOutHere'
import { readStoredSession } from './storedSession'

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
  session: Session
  email: string
  /** This device asked for a mail to this address. */
  isExpected: boolean
  /** Where the person was when they asked. */
  from: string
}

/** Uses the link, and leaves who is signed in here as it is: the link may be of somebody else's account. */
export async function openMailLink(link: MailLink): Promise<OpenedLink> {
  const client = await createSeparateClient()
  const { data, error } = await client.auth.verifyOtp(link)
  if (error) throw error
  if (!data.session) throw new Error('The link opened no session')
  const email = data.session.user.email ?? ''
  const asked = await findAskedMail(email)
  return { session: data.session, email, isExpected: Boolean(asked), from: asked?.from ?? '/' }
}

/** Makes another session that of this device. Handed over as it is, its times would be those of another clock. */
export async function adoptSession({ refresh_token }: Session): Promise<void> {
  const { error } = await (await needClient()).auth.refreshSession({ refresh_token })
  if (error) throw error
}

export async function acceptMailLink({ session, email }: OpenedLink): Promise<void> {
  const replaced = await readStoredSession()
  rememberMe.set(true)
  await adoptSession(session)
  // This device has a new session. Should the old one go on, it does no harm here.
  if (replaced) await endOnServer(replaced).catch(() => {})
  await forgetAskedMail(email)
}

export const declineMailLink = ({ session }: OpenedLink): Promise<void> => endOnServer(session)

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
