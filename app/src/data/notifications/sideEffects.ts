/*
 * Sends queued emails by calling the server function `send-email-notification`. `sideEffects` maps
 * the name of an effect to its handler, which checks the payload, passes on the token and the
 * attempt it was given, and throws when the call answers an error.
 */
import { EdgeFunctionError } from '@/data/auth'
import { needBackendClient } from '@/data/backendClient'
import { patience } from '@/data/backendClient/patience'
import type { EffectHandler } from '@/data/sync/side-effects/drainSideEffects'
import { reportWarn } from '@/shared/services/logger'
import { readFunctionRefusal } from '@/shared/utils/readFunctionRefusal'
import { text } from '@/shared/utils/shape'
import type { EmailRequest } from './emailQueue'

/** In the words of the server: the queue reads from its code whether the same mail is taken later. */
async function refusalOf(error: Error & { context?: unknown }): Promise<Error> {
  // Without a refusal that can be read, the first error goes on unchanged.
  const refusal = await readFunctionRefusal(error)
  if (!refusal) return error
  const { code, message } = refusal.body
  return new EdgeFunctionError(text(message) || error.message, refusal.status, text(code))
}

const sendEmail: EffectHandler = async (payload, { clientToken, attempt }) => {
  const client = await needBackendClient()
  const { type, recipientUid = null, recipientEmail = null, data = {} } = payload as Partial<EmailRequest>
  if (!type || !(recipientUid || recipientEmail)) {
    reportWarn({
      message: `emailQueue: dropping malformed enqueue (type="${type ?? ''}")`,
      source: 'emailQueue.handler',
    })
    // Returns instead of throwing: the same payload would lack the same fields at another attempt.
    return
  }
  const { error } = await client.functions.invoke('send-email-notification', {
    body: { type, recipientUid, recipientEmail, data, clientToken, attempt },
    signal: patience(),
  })
  // The call hands back its error as a value, so without this throw a refused mail would look
  // sent.
  if (error) throw await refusalOf(error)
}

export const sideEffects: Record<string, EffectHandler> = { 'email-notification': sendEmail }
