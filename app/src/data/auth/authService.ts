import type { AuthError, AuthTokenResponsePassword, User } from '@supabase/supabase-js'
import { type BackendClient, loadBackendConfig, needBackendClient } from '@/data/backendClient'
import { noteAskedMail } from './askedMails'
import {
  assertLocalAttemptAllowed,
  minutesText,
  recordFailedAttempt,
  refuseForNow,
  resetAttempts,
} from './attemptLimiter'
import { subscribeToAuthState } from './authState'
import { rememberMe } from './authStorage'
import type { SignUpConsents } from './consents'
import { getSessions } from './sessions'
import { signOutHere } from './signOutHere'
import { readStoredSession } from './storedSession'

/** Throws without a backend, or with one that was never reached: nobody can sign in then. */
export async function needClient(): Promise<BackendClient> {
  if (!globalThis.crypto?.subtle)
    throw Object.assign(new Error('Accounts need a secure context (HTTPS)'), { code: 'insecure_page' })
  return needBackendClient()
}

export const normalizeEmail = (email: string): string => email.trim().toLowerCase()

const isRefusedForNow = (error: unknown) => (error as AuthError).code === 'over_email_send_rate_limit'

/** Where the server didn't answer, as on a bad network, nobody has guessed at anything. */
const isUnanswered = (error: unknown) => (error as AuthError).name === 'AuthRetryableFetchError'

/** Counts wrong tries on this device, so that a screen left open is no place to guess at. */
async function limited<T>(action: 'signIn' | 'signUp', work: () => Promise<T>): Promise<T> {
  assertLocalAttemptAllowed(action)
  try {
    const answer = await work()
    resetAttempts(action)
    return answer
  } catch (error) {
    if (!isRefusedForNow(error) && !isUnanswered(error)) recordFailedAttempt(action)
    throw error
  }
}

async function demandServerAllows(client: BackendClient, email: string) {
  const { data } = await client.rpc('check_auth_rate_limit', {
    p_action: 'signIn',
    p_identifier: email,
    p_max_attempts: 10,
    p_lockout_seconds: 900,
  })
  if (data?.allowed !== false) return
  const wait = minutesText(data.remaining_seconds)
  throw refuseForNow(`Too many login attempts for this account. Please wait ${wait}.`)
}

async function signIn(
  address: string,
  password: string,
  captchaToken?: string,
  isRemembered = true,
): Promise<AuthTokenResponsePassword['data']> {
  const email = normalizeEmail(address)
  rememberMe.set(isRemembered)
  return limited('signIn', async () => {
    const client = await needClient()
    await demandServerAllows(client, email)
    const { data, error } = await client.auth.signInWithPassword({
      email,
      password,
      ...(captchaToken && { options: { captchaToken } }),
    })
    if (error) throw error
    const reset = client.rpc('reset_auth_rate_limit', { p_action: 'signIn', p_identifier: email })
    reset.then(undefined, () => {}) // The limit ends by itself.
    return data
  })
}

interface SignUp {
  email: string
  password: string
  locale: string
  consents: SignUpConsents
  captchaToken?: string | undefined
  /** Where to go on once the mail is confirmed. */
  from?: string | undefined
}

/** The account begins with the link in the mail. For a known address its owner gets a mail that says so. */
async function signUp({ email: address, password, locale, consents, captchaToken, from }: SignUp) {
  const email = normalizeEmail(address)
  const signedUp = await limited('signUp', async () => {
    const client = await needClient()
    const { data, error } = await client.auth.signUp({
      email,
      password,
      options: { data: { locale, consents }, ...(captchaToken && { captchaToken }) },
    })
    if (error) throw error
    return data.user?.id
  })
  await noteAskedMail(email, from, signedUp)
}

/** The redirect counts only where it leads to this application. */
async function requestPasswordReset(
  address: string,
  {
    redirectTo,
    captchaToken,
    from,
  }: { redirectTo?: string; captchaToken?: string | undefined; from?: string } = {},
) {
  const email = normalizeEmail(address)
  const client = await needClient()
  const origin = (await loadBackendConfig())?.publicOrigin
  const isOwn = redirectTo && URL.canParse(redirectTo) && new URL(redirectTo).origin === origin
  const options = { ...(isOwn && { redirectTo }), ...(captchaToken && { captchaToken }) }
  const { data, error } = await (Object.keys(options).length
    ? client.auth.resetPasswordForEmail(email, options)
    : client.auth.resetPasswordForEmail(email))
  if (error) throw error
  await noteAskedMail(email, from)
  return data
}

/** Writes what the account itself shows of a person. Null when there was nothing to write. */
async function updateProfile(
  user: { uid: string } | null,
  changes: { displayName?: string | null; photoURL?: string | null },
): Promise<{ user: User } | null> {
  if (!user) throw new Error('No user authenticated')
  const data = Object.fromEntries(
    (['displayName', 'photoURL'] as const).filter((key) => key in changes).map((key) => [key, changes[key]]),
  )
  if (!Object.keys(data).length) return null
  const answer = await (await needClient()).auth.updateUser({ data })
  if (answer.error) throw answer.error
  return answer.data
}

/** Who is signed in, and how that changes. */
export const authService = {
  signIn,
  signUp,
  requestPasswordReset,
  updateProfile,
  getSessions,
  subscribeToAuthState,
  /** Answers like the client's own, but from the device: without a network that one takes half a minute. */
  getSession: async () => ({ data: { session: await readStoredSession() }, error: null }),
  signOutUser: signOutHere,
}
