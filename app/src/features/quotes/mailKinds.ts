import type { MailKinds } from '@/core/mail'
import { noteQuoteMailed } from '@/core/quotes'
import { getRecord, loadRecords } from '@/core/records'
import { customerQuotes } from '@/data/records/customerQuotes'

export const mailKinds: MailKinds = {
  quote: {
    async isObsolete({ documentId }) {
      await loadRecords(customerQuotes)
      return ['cancelled', undefined].includes(getRecord(customerQuotes, documentId)?.status)
    },
    noteSent: ({ documentId, sendInput: { to } }, messageId) =>
      noteQuoteMailed(documentId, { messageId, recipients: [...to] }),
  },
}
