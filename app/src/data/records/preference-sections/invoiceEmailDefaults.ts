import { record } from '@/shared/utils/shape'
import { preferenceSection } from '../../recordSection'

/** What mails to customers begin with. A missing text is the standard one. */
export interface MailDefaults {
  senderName?: string
  /** Gets the answers besides the account's own address. */
  replyTo?: string
  /** Subject and text of mails with invoices. */
  subject?: string
  bodyDe?: string
  bodyEn?: string
  /** Lines below every mail. */
  signature?: string
  /** The sender gets a copy. */
  ccSelf?: boolean
}

declare module '@/data/records/preferences' {
  interface Preferences {
    invoiceEmailDefaults?: MailDefaults
  }
}

export const invoiceEmailDefaults = preferenceSection('invoiceEmailDefaults', { read: record })
