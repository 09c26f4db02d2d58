import { isMailAddress } from '@common/mail/recipients'
import type { MailDefaults } from '@/data/records/preference-sections/invoiceEmailDefaults'

/** What mails with invoices say where nobody has written anything else. */
export const standardEmailTexts = {
  subject: 'Rechnung {{invoiceNumber}}',
  bodyDe:
    'Guten Tag,\n\nanbei erhalten Sie die Rechnung {{invoiceNumber}} über {{total}}.\n\nMit freundlichen Grüßen\n{{senderName}}',
  bodyEn:
    'Hello,\n\nPlease find attached the invoice {{invoiceNumber}} for {{total}}.\n\nKind regards\n{{senderName}}',
} satisfies MailDefaults

export type EmailDefaultsFault = 'INVALID_REPLY_TO' | 'SUBJECT_TOO_LONG'

export function validateEmailDefaults({ replyTo = '', subject = '' }: MailDefaults): EmailDefaultsFault[] {
  const faults: EmailDefaultsFault[] = []
  if (replyTo.trim() && !isMailAddress(replyTo.trim())) faults.push('INVALID_REPLY_TO')
  if (subject.trim().length > 200) faults.push('SUBJECT_TOO_LONG')
  return faults
}
