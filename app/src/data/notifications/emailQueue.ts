import { enqueueSideEffect } from '@/data/sync/side-effects/queue'
import { reportWarn } from '@/shared/services/logger'

export interface EmailRequest {
  /** A kind that the server knows; it writes the text itself. */
  type: string
  recipientUid: string | null
  recipientEmail: string | null
  data: Readonly<Record<string, unknown>>
}

type Queued =
  | { queued: true; success: true; clientToken: string; id: number }
  | { queued: false; success: false; clientToken: ''; id: -1; error: string }

/** Sends a mail as soon as the server can be reached, also after a restart. */
export async function enqueueEmailNotification(
  type: string,
  recipientUid: string | null,
  data: Readonly<Record<string, unknown>> = {},
  recipientEmail: string | null = null,
): Promise<Queued> {
  if (!type || !(recipientUid || recipientEmail)) {
    reportWarn({
      message: 'enqueueEmailNotification: missing type or recipient; not queued',
      source: 'emailQueue',
    })
    const error = 'Missing type, or recipientUid/recipientEmail'
    return { queued: false, success: false, clientToken: '', id: -1, error }
  }
  const payload: EmailRequest = { type, recipientUid, recipientEmail, data }
  return { queued: true, success: true, ...(await enqueueSideEffect('email-notification', payload)) }
}
