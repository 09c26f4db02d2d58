/*
 * Turns a request into a mail in the queue. Letter types go to sendLetter; for other types a
 * module of that name writes the mail, or returns nothing if none is due. Mail of a news kind also
 * needs a stop token from the database before it is queued. Nothing to send is answered as
 * skipped, with a success status.
 */
import { type EdgeFunction, readInput, refuse, refuseLike } from '../src/functions/edgeFunction'
import { isLetterType, sendLetter } from '../src/mail/letters/sendLetter'
import type { WriteNotificationMail } from '../src/mail/notifications/notificationMail'

export const servesAssistants = true

const text = (value: unknown) => (typeof value === 'string' ? value : '')

/** Each kind of mail is a file of that folder; there are no others. */
async function loadKind(type: string): Promise<WriteNotificationMail | undefined> {
  // The type becomes part of an import path, so only lowercase words joined by single underscores
  // pass: `gear_quote` does, while `../x` with its dots and slash does not.
  if (!/^[a-z]+(_[a-z]+)*$/.test(type)) return undefined
  // A module that can't be loaded counts as an unknown kind, which the caller answers with 400.
  const kind = await import(`../src/mail/notifications/${type}.ts`).catch(() => undefined)
  return kind?.default
}

/** Sends what people cause, such as invitations: {type, recipientUid, recipientEmail, data, clientToken, attempt}. */
const sendEmailNotification: EdgeFunction = async (request, context) => {
  const { caller, asCaller, asService } = context
  const { type, recipientUid, recipientEmail, data, clientToken } = await readInput(request)
  if (!caller) return refuse(401, 'no_authorization', 'Sign in first.')
  if (caller.isAssistant && type !== 'gear_quote')
    return refuse(
      403,
      'forbidden',
      'Assistants send no other mails than quotes for gear that somebody asked for.',
    )
  if (isLetterType(type)) return sendLetter(caller.uid, text(clientToken), data, context)
  const write = await loadKind(text(type))
  if (!write || !text(clientToken)) return refuse(400, 'validation_failed', 'There is no such kind of mail.')
  const letter = await write({
    asCaller,
    senderUid: caller.uid,
    recipientUid: text(recipientUid),
    recipientEmail: text(recipientEmail),
    data: data && typeof data === 'object' ? { ...data } : {},
  })
  if (!letter) return Response.json({ skipped: true })
  const { newsKind } = letter
  let stopToken: string | null = null
  // Only mail with a newsKind can be stopped by its recipient. No token without an error means
  // that this address gets no mail of the kind, so nothing is queued.
  if (newsKind) {
    const wanted = { mail_address: letter.to, mail_kind: newsKind }
    const { data, error } = await asService.rpc('take_news_mail_token', wanted)
    if (error) return refuseLike(error)
    if (!data) return Response.json({ skipped: true })
    stopToken = data
  }
  const { data: isNew, error } = await asService.rpc('queue_notification_mail', {
    sender: caller.uid,
    client_token: text(clientToken),
    recipient: letter.to,
    texts: letter.texts,
    ...(stopToken && { news_kind: newsKind, stop_token: stopToken }),
  })
  // A mail that the queue reports as not new is no error, so the client gets skipped instead of a
  // failure.
  return error ? refuseLike(error) : Response.json(isNew ? { queued: true } : { skipped: true })
}
export default sendEmailNotification
