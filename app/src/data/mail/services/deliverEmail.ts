import { needBackendClient } from '@/data/backendClient'
import { patience } from '@/data/backendClient/patience'
import { readFunctionRefusal } from '@/shared/utils/readFunctionRefusal'
import { text } from '@/shared/utils/shape'
import type { EmailQueueEntry } from '../queuedMail'
import { readMailFile } from './emailQueue'

const bucket = 'letter-files'

/** A mail that wasn't sent; the code says what to do next. */
export class MailError extends Error {
  readonly code: string
  constructor(code: string, message: string) {
    super(message)
    this.code = code
  }
}

const offline = (error: unknown) => new MailError('OFFLINE', String((error as Error)?.message ?? error))

/** The client library turns a missing network into errors without a status. */
const isAnswer = (error: object) => Number((error as { status?: unknown }).status) > 0

const isThere = ({ message }: { message: string }) => /exists|duplicate/i.test(message)

/** Hands a mail to the server, which sends one for each `tempId`. Answers under which id it leaves. */
export async function deliverEmail(entry: EmailQueueEntry): Promise<{ messageId: string }> {
  const { tempId, type, uid, sendInput } = entry
  const client = await needBackendClient().catch((error: unknown) => {
    throw offline(error)
  })
  const files = []
  for (const { id, name, type: contentType } of sendInput.files) {
    const bytes = await readMailFile(id)
    if (!bytes) throw new MailError('validation_failed', `The file ${name} is missing on this device.`)
    const path = `${uid}/${id}`
    const { error } = await client.storage.from(bucket).upload(path, bytes, { contentType })
    if (error && !isThere(error)) {
      if (!isAnswer(error)) throw offline(error)
      throw new MailError('upload_failed', error.message)
    }
    files.push({ path, name })
  }
  const { data, error } = await client.functions.invoke<{ messageId?: string }>('send-email-notification', {
    body: { type, data: { ...sendInput, files }, clientToken: tempId },
    signal: patience(),
  })
  if (error) {
    const refusal = await readFunctionRefusal(error)
    if (!refusal) throw offline(error)
    const { status, body } = refusal
    throw new MailError(text(body.code) || `http_${status}`, text(body.message) || error.message)
  }
  // A proxy's page, for example: nothing says that the mail was taken.
  if (!data?.messageId) throw new MailError('no_answer', 'The server did not say that it took the mail.')
  return { messageId: data.messageId }
}
