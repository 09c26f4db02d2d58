import { describeConsent, recordConsent } from '@/data/auth/consents'

/** Records the consent to the agreement about data that the server passes on to the tax office. */
export async function recordElsterAvvConsent({
  locale,
  consentText,
  privacyPolicyVersion,
}: {
  locale: string
  consentText: string
  privacyPolicyVersion: string
}): Promise<void> {
  if (!consentText) throw new Error('recordElsterAvvConsent: consentText is required')
  if (!privacyPolicyVersion) throw new Error('recordElsterAvvConsent: privacyPolicyVersion is required')
  await recordConsent(await describeConsent('elster_avv', consentText, locale, privacyPolicyVersion))
}
