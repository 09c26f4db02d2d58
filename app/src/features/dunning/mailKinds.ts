import { isLetterObsolete, noteLetterSent } from '@/core/dunning'
import type { MailKinds } from '@/core/mail'

export const mailKinds: MailKinds = {
  mahnung: {
    isObsolete: isLetterObsolete,
    noteSent: ({ documentId, mahnungId = '', sendInput: { to } }, messageId) =>
      noteLetterSent(documentId, mahnungId, { messageId: messageId || null, recipients: [...to] }),
  },
}
