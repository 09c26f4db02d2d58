import type { Factor } from '@supabase/supabase-js'
import { needClient } from './authService'
import { verifiedFactors } from './confirmIdentity'
import { getFreshSession, postToEdgeFunction } from './session'

export const isPasskey = ({ factor_type }: Factor): boolean => factor_type === 'webauthn'
export const isAuthenticator = ({ factor_type }: Factor): boolean => factor_type === 'totp'

export async function readFactors(): Promise<Factor[]> {
  const { data, error } = await (await needClient()).auth.getUser()
  if (error) throw error
  return verifiedFactors(data.user.factors)
}

export async function enterCode(factorId: string, code: string): Promise<void> {
  const { error } = await (await needClient()).auth.mfa.challengeAndVerify({ factorId, code })
  if (error) throw error
}

/** Removes every second factor, since one that stayed would lock the person out again. */
export async function enterRecoveryCode(code: string): Promise<void> {
  await postToEdgeFunction('/use-recovery-code', { body: { code } })
  await refreshSession()
}

/** Brings what the server changed of the account onto this device. */
export async function refreshSession(): Promise<void> {
  await getFreshSession()
  const { error } = await (await needClient()).auth.refreshSession()
  if (error) throw error
}

export async function removeFactor(factorId: string): Promise<void> {
  const { error } = await (await needClient()).auth.mfa.unenroll({ factorId })
  if (error) throw error
  await refreshSession()
}

export interface NewAuthenticator {
  id: string
  /** A picture of the code to scan, as a data address. */
  picture: string
  /** The code as text, to type it. */
  secret: string
}

/** Begins to set up an authenticator; it counts once a code of it was entered. */
export async function startAuthenticator(): Promise<NewAuthenticator> {
  const client = await needClient()
  // Authenticators that were begun and left would stand in the way of the next.
  const { data: known } = await client.auth.mfa.listFactors()
  for (const { id, status, factor_type } of known?.all ?? []) {
    if (status === 'unverified' && factor_type === 'totp') await client.auth.mfa.unenroll({ factorId: id })
  }
  const { data, error } = await client.auth.mfa.enroll({ factorType: 'totp', issuer: 'Kelvora' })
  if (error) throw error
  return { id: data.id, picture: data.totp.qr_code, secret: data.totp.secret }
}
