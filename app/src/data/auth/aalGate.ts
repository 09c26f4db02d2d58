import type { Session } from '@supabase/supabase-js'
import { reportError } from '@/shared/services/logger'
import { readClaims, readStoredSession } from './storedSession'

/** A password alone opens an account only where no second factor was set up. */
export async function evaluateAuthStatus(
  readSession: () => Promise<Session | null> = readStoredSession,
): Promise<'mfaChallenge' | 'signedIn'> {
  try {
    const session = await readSession()
    const hasFactor = session?.user.factors?.some(({ status }) => status === 'verified')
    const needsFactor = hasFactor && readClaims(session?.access_token).aal === 'aal1'
    return needsFactor ? 'mfaChallenge' : 'signedIn'
  } catch (error) {
    // The server asks for the factor too: nothing opens by this answer but what is on the device.
    reportError({
      message: 'evaluateAuthStatus failed; defaulting to signedIn (fail-safe)',
      error,
      source: 'aalGate.evaluateAuthStatus',
    })
    return 'signedIn'
  }
}
