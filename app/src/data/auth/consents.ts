import { hashText } from '@common/hashes'
import type { Session } from '@supabase/supabase-js'
import { type BackendClient, needBackendClient } from '@/data/backendClient'
import { postToEdgeFunction } from './session'

/** The version of the privacy policy that people agree to now. */
export const PRIVACY_POLICY_VERSION = '2026-12-25'

export type ConsentType = 'terms' | 'cloud_sync' | 'marketing'

/** Given with the one thing that needs it; nobody takes it back afterwards. */
type SingleConsent = 'elster_avv'

export interface Consent {
  consent_type: ConsentType | SingleConsent
  privacy_policy_version: string
  /** The hash of the exact words that the person saw. */
  consent_text_hash: string
  consent_locale: 'de' | 'en'
}

/** Given at the sign-up. They travel with it, as there is no session yet to record them with. */
export type SignUpConsents = readonly Consent[]

export const describeConsent = async (
  consent_type: Consent['consent_type'],
  text: string,
  locale: string,
  version: string = PRIVACY_POLICY_VERSION,
): Promise<Consent> => ({
  consent_type,
  privacy_policy_version: version,
  consent_text_hash: await hashText(text),
  consent_locale: locale.startsWith('de') ? 'de' : 'en',
})

export const recordConsent = (consent: Consent) => postToEdgeFunction('/record-consent', { body: consent })

export async function recordMarketingConsent({
  locale,
  consentText,
  privacyPolicyVersion,
}: {
  locale: string
  consentText: string
  privacyPolicyVersion: string
}): Promise<void> {
  if (!consentText) throw new Error('recordMarketingConsent: consentText is required')
  if (!privacyPolicyVersion) throw new Error('recordMarketingConsent: privacyPolicyVersion is required')
  await recordConsent(await describeConsent('marketing', consentText, locale, privacyPolicyVersion))
}

export const withdrawConsent = (type: ConsentType) =>
  postToEdgeFunction('/withdraw-consent', { body: { consent_type: type } })

/** Records what was agreed to at the sign-up; the first session of the account does it, on whatever device. */
export async function recordSignUpConsents(
  { user }: Session,
  forget: () => Promise<unknown>,
): Promise<boolean> {
  const consents: unknown = user.user_metadata.consents
  if (!Array.isArray(consents) || !consents.length) return false
  for (const consent of consents as Consent[]) await recordConsent(consent)
  await forget()
  return true
}

interface GivenConsent {
  grantedAt: string
  isGranted: boolean
}

/** The newest answer of each kind. */
export async function readConsents(
  uid: string,
  client?: BackendClient,
): Promise<Partial<Record<ConsentType, GivenConsent>>> {
  const { data, error } = await (client ?? (await needBackendClient()))
    .from('user_consents')
    .select('consent_type, granted_at, withdrawn_at')
    .eq('uid', uid)
    .order('granted_at')
  if (error) throw error
  return Object.fromEntries(
    data.map(({ consent_type, granted_at, withdrawn_at }) => [
      consent_type,
      { grantedAt: granted_at, isGranted: !withdrawn_at },
    ]),
  )
}
