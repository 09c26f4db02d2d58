import { type BackendClient, needBackendClient } from '@/data/backendClient'
import { reportError } from '@/shared/services/logger'
import { MailError } from './deliverEmail'

interface SentReminder {
  invoiceId: string
  mahnungId: string
  messageId: string
  backend?: BackendClient
}

const isNetwork = (error: unknown) =>
  /failed to fetch|fetch failed|network ?error|load failed|timed? ?out/i.test(String(Object(error).message))

const offline = (error: unknown) => new MailError('OFFLINE', String(Object(error).message))

/** The server's list of reminders says which mail brought each. */
export async function recordMahnungSent(input: SentReminder): Promise<void> {
  if (!input) throw new Error('recordMahnungSent: input is required')
  const { invoiceId, mahnungId, messageId, backend } = input
  if (!invoiceId || !mahnungId || !messageId)
    throw new Error('recordMahnungSent: invoiceId, mahnungId and messageId are required')
  const source = 'recordMahnungSent'
  const ask = async () =>
    (backend ?? (await needBackendClient())).rpc('record_mahnung_sent', {
      p_invoice_id: invoiceId,
      p_mahnung_id: mahnungId,
      p_message_id: messageId,
    })
  const { error } = await ask().catch((thrown: unknown) => {
    if (isNetwork(thrown)) throw offline(thrown)
    reportError({ message: 'record_mahnung_sent RPC threw', error: thrown, source })
    throw thrown
  })
  // Letter or invoice is gone: there is nothing to record.
  if (!error || error.code === 'PGRST116' || /not found/i.test(error.message)) return
  if (isNetwork(error)) throw offline(error)
  reportError({ message: 'record_mahnung_sent RPC failed', error, source })
  throw Object.assign(new MailError(error.code, error.message || 'record_mahnung_sent RPC failed'), {
    cause: error,
  })
}
