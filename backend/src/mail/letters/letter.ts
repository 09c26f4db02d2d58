import type { SendMailOptions } from 'nodemailer'
import { renderMailBodyHtml } from '../../../../common/mail/renderMailBodyHtml'
import type { Query } from '../../database/database'
import { plainName } from '../plainName'

/** What a mail that somebody wrote has beyond subject and text. */
export interface LetterHead {
  to: string[]
  cc: string[]
  bcc: string[]
  /** The confirmed address of whoever wrote it. */
  sender: string
  senderName: string
  /** Another address that gets the answers. */
  replyTo: string
  messageId: string
  /** Where `url` answers the bytes for some weeks. */
  files: { name: string; type: string; url: string }[]
}

/**
 * Writes a letter. It comes from the server's own address, since others would be taken for forged, and says
 * in whose name.
 */
export async function composeLetter(
  { to, cc, bcc, sender, senderName, replyTo, messageId, files }: LetterHead,
  { subject, text }: Record<string, string>,
  from: string,
  readFile: typeof fetch,
): Promise<SendMailOptions> {
  const address = /<(.*)>/.exec(from)?.[1] ?? from
  const attachments = files.map(async ({ name: filename, type: contentType, url }) => {
    const answer = await readFile(url)
    if (!answer.ok) throw new Error(`The file ${filename} could not be read (${answer.status})`)
    return { filename, contentType, content: Buffer.from(await answer.arrayBuffer()) }
  })
  return {
    from: { name: `${plainName(senderName, sender)} (Kelvora)`, address },
    to,
    cc,
    bcc,
    messageId,
    subject,
    text,
    replyTo: [...new Set([sender, replyTo].filter(Boolean))],
    html: renderMailBodyHtml(text ?? ''),
    attachments: await Promise.all(attachments),
  }
}

export interface Refused {
  recipients: string[]
  reason: string
}

export async function noteReturned(
  query: Query,
  { sender }: LetterHead,
  { subject = '' }: Record<string, string>,
  { recipients, reason }: Refused,
): Promise<void> {
  await query(
    `insert into private.mails (recipient, kind, language, details)
    select email, 'letterReturned', private.language_of(id), $2 from auth.users where email = $1`,
    [sender, JSON.stringify({ subject, recipients: recipients.join(', '), reason })],
  )
}
