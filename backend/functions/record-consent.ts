/*
 * Stores one consent per call as a row of user_consents and answers with the stored row. The
 * insert runs as the service, so the uid is taken from the signed-in caller and not from the
 * input.
 */
import { type EdgeFunction, readInput, refuse, refuseLike } from '../src/functions/edgeFunction'
import { truncateAddress } from '../src/functions/truncateAddress'

/** Keeps what the caller agreed to: {consent_type, privacy_policy_version, consent_text_hash, consent_locale}. */
const recordConsent: EdgeFunction = async (request, { caller, networkAddress, asService }) => {
  const { consent_type, privacy_policy_version, consent_text_hash, consent_locale } = await readInput(request)
  if (!caller) return refuse(401, 'no_authorization', 'Sign in first.')
  const { data, error } = await asService
    .from('user_consents')
    .insert({
      uid: caller.uid,
      consent_type,
      privacy_policy_version,
      consent_text_hash,
      consent_locale,
      ip_truncated: truncateAddress(networkAddress),
      user_agent: request.headers.get('user-agent')?.slice(0, 500),
    })
    .select()
    .single()
  // Postgres codes of class 23 are broken constraints, such as 23502 for a missing required value,
  // so the input is at fault: 400.
  if (error?.code.startsWith('23')) return refuse(400, 'validation_failed', error.message)
  return error ? refuseLike(error) : Response.json({ consent: data })
}
export default recordConsent
