import {
  PostalCodeChallengeError,
  PublicLinkExpiredError,
  PublicLinkNotFoundError,
} from '@/data/quotes/public/postalCodeChallenge'

/** What the server answered in place of a quote. Throws on where it was no answer of ours. */
export function readRefusal(error: unknown): { ended: string; replacedBy?: string } | { locked: number } {
  if (error instanceof PublicLinkExpiredError) return { ended: error.code, replacedBy: error.replacedBy }
  if (error instanceof PublicLinkNotFoundError) return { ended: 'missing' }
  if (error instanceof PostalCodeChallengeError)
    return { locked: error.locked ? (error.lockout.retryAfterSeconds ?? 300) : 0 }
  throw error
}
