import { needBackendClient } from '@/data/backendClient'
import type { EffectHandler } from '@/data/sync/side-effects/drainSideEffects'
import { reportWarn } from '@/shared/services/logger'
import type { EmailRequest } from './emailQueue'

const sendEmail: EffectHandler = async (payload, { clientToken, attempt }) => {
  const client = await needBackendClient()
  const { type, recipientUid = null, recipientEmail = null, data = {} } = payload as Partial<EmailRequest>
  if (!type || !(recipientUid || recipientEmail)) {
    reportWarn({
      message: `emailQueue: dropping malformed enqueue (type="${type ?? ''}")`,
      source: 'emailQueue.handler',
    })
    return
  }
  const { error } = await client.functions.invoke('send-email-notification', {
    body: { type, recipientUid, recipientEmail, data, clientToken, attempt },
  })
  // As it came: the queue reads from it whether the server wants the same mail later.
  if (error) throw error
}

export const sideEffects: Record<string, EffectHandler> = { 'email-notification': sendEmail }
