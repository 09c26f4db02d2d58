/*
 * Connects mails with their invoices: a mail is obsolete once its invoice is gone, and a sent one
 * is noted on it.
 */
import { noteInvoiceMailed } from '@/core/invoices'
import type { MailKinds } from '@/core/mail'
import { getRecord, loadRecords } from '@/core/records'
import { invoices } from '@/data/records/invoices'

export const mailKinds: MailKinds = {
  invoice: {
    async isObsolete({ documentId }) {
      // Loaded first, or an invoice not yet read would look like a missing one.
      await loadRecords(invoices)
      return !getRecord(invoices, documentId)
    },
    noteSent: ({ documentId, sendInput: { to } }, messageId) =>
      noteInvoiceMailed(documentId, { messageId, recipients: [...to] }),
  },
}
