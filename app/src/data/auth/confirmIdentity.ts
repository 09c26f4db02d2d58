import type { Factor } from '@supabase/supabase-js'
import { createSeparateClient } from '@/data/backendClient'
import { adoptSession } from './mailLink'
import { answerWithPasskey } from './passkeys'
import { endOnServer } from './signOutHere'
import { readStoredSession } from './storedSession'

export interface IdentityProof {
  password: string
  /** The code of the authenticator; without one, a passkey is asked for where there is any. */
  code?: string
  captchaToken?: string | undefined
}

export const verifiedFactors = (factors: readonly Factor[] | undefined): Factor[] =>
  (factors ?? []).filter(({ status }) => status === 'verified')

/**
 * What changes how an account is entered needs a password given a moment ago, and the second factor. This signs in
 * anew beside the open session and then takes its place, so a wrong password signs nobody out.
 */
export async function confirmIdentity({ password, code, captchaToken }: IdentityProof): Promise<void> {
  const running = await readStoredSession()
  const client = await createSeparateClient()
  const email = running?.user.email
  if (!running || !email)
    throw Object.assign(new Error('No authenticated session'), { code: 'session_not_found' })
  const entered = await client.auth.signInWithPassword({
    email,
    password,
    ...(captchaToken && { options: { captchaToken } }),
  })
  if (entered.error) throw entered.error
  const factors = verifiedFactors(entered.data.user.factors)
  const authenticator = factors.find(({ factor_type }) => factor_type === 'totp')
  const passkey = factors.find(({ factor_type }) => factor_type === 'webauthn')
  if (authenticator && (code || !passkey)) {
    const answer = await client.auth.mfa.challengeAndVerify({ factorId: authenticator.id, code: code ?? '' })
    if (answer.error) throw answer.error
  } else if (passkey) {
    await answerWithPasskey(client, passkey.id)
  }
  const { session } = (await client.auth.getSession()).data
  if (!session) throw new Error('No session after the password')
  await adoptSession(session)
  await endOnServer(running).catch(() => {}) // The session before ends by itself, too.
}
