/*
 * Ties mails about call sheets to their own obsolescence check and sent-note.
 */
import type { MailKinds } from '@/core/mail'
import { isObsolete, noteMailed } from './mail/noteMailed'

export const mailKinds: MailKinds = {
  callSheet: { isObsolete, noteSent: noteMailed },
}
