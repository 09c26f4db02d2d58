import type { SupabaseClient } from '@supabase/supabase-js'
import type { Language, Text } from '../texts'

export interface MailRequest {
  /** Reads only what the sender may see. */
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
  /** The bell tells it as well, so people can do without the mail. */
  isInBell?: true
}

/**
 * One kind of mail: it decides whom it may reach, and takes every name from the database. Null where there is nothing
 * to send, or no longer.
 */
export type WriteNotificationMail = (request: MailRequest) => Promise<Letter | null>

/** What people typed, fit for a subject. Mail programs make links of "evil.example": a joiner behind the dot prevents it. */
export const plainName = (value: unknown, fallback: string): string => {
  const name = (typeof value === 'string' ? value : '').replace(/[\p{Cc}\p{Cf}\p{Zl}\p{Zp}\s]+/gu, ' ').trim()
  const short = name.length > 80 ? `${name.slice(0, 79)}…` : name
  return short.replace(/[.:@](?=\S)/g, '$&\u2060') || fallback
}
