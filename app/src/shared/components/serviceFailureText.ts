/*
 * Turns a failure into a translated sentence: a ServiceError is read by its reason, while anything
 * else that was thrown, or a reason without its own case, counts as no answer.
 */
import { ServiceError } from '@/data/backendClient'
import type { Translate } from '@/i18n'

/** Why another service gave nothing, in a sentence. */
export function serviceFailureText(error: unknown, t: Translate): string {
  const reason = error instanceof ServiceError ? error.reason : 'noAnswer'
  switch (reason) {
    case 'notSetUp':
      return t('outside.notSetUp', 'Not set up on this server')
    case 'noServer':
      return t('outside.noServer', 'Requires connection')
    default:
      return t('outside.noAnswer', 'No answer from the service. Try again later.')
  }
}
