/*
 * Ties mails of the kind "mahnung" to their dunning letters.
 */
import { isLetterObsolete, noteLetterMailed } from '@/core/dunning'
import type { MailKinds } from '@/core/mail'

export const mailKinds: MailKinds = {
  mahnung: { isObsolete: isLetterObsolete, noteSent: noteLetterMailed },
}
