import { reportError } from '@/shared/services/logger'

interface SigningMail {
  id: string
  token: string
  email: string
  language: string
}

/** Queues the mail that carries a link. The server takes all names and dates in it from its own tables. */
export async function sendContractSigningEmail({ id, token, email, language }: SigningMail): Promise<void> {
  try {
    const { enqueueEmailNotification } = await import('@/data/notifications')
    const { timeZone } = Intl.DateTimeFormat().resolvedOptions()
    const data = { linkId: id, token, language, timeZone }
    const queued = await enqueueEmailNotification('contract_signing', null, data, email.trim())
    if (!queued.success) throw new Error(queued.error || 'Email queue refused enqueue')
  } catch (error) {
    reportError({ message: 'Failed to enqueue signing email', error, source: 'contracts.signing' })
    throw error
  }
}
