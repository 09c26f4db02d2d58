import type { SupabaseClient } from '@supabase/supabase-js'
import type { Language, NewsKind, Text } from '../texts'

export interface MailRequest {
  /** A client that reads only what the sender may see. */
  asCaller: SupabaseClient
  senderUid: string
  recipientUid: string
  recipientEmail: string
  data: Readonly<Record<string, unknown>>
}

export interface Letter {
  to: string
  /** `{origin}` stands for where the application is: links lead nowhere else. */
  texts: Record<Language, Text>
  /** The kind of a mail that the bell repeats: people can do without such mails. */
  newsKind?: NewsKind
}

/**
 * One kind of mail: it decides whom it may reach, and takes every name from the database. Null where there is nothing
 * to send, or no longer.
 */
export type WriteNotificationMail = (request: MailRequest) => Promise<Letter | null>
