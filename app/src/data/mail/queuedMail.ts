export type EmailType = 'invoice' | 'mahnung' | 'quote' | 'rental' | 'callSheet'

/** What the sender's browser has fixed: later changes of the record change no mail that waits. */
export interface MailInput {
  to: readonly string[]
  cc?: readonly string[]
  bcc?: readonly string[]
  subject: string
  /** Knows **bold**, *italic* and lists. */
  text: string
  /** The sender's name; their own address when empty. */
  senderName?: string | undefined
  /** Gets the answers besides the sender's own address. */
  replyTo?: string
  ccSelf?: boolean
}

/** A file as it is kept beside its mail. */
export interface MailFile {
  /** The file's id, which is its name in the cloud, too. */
  id: string
  name: string
  type: string
  size: number
}

export interface MailFailure {
  /** "OFFLINE", or as the server names it. */
  code: string
  message: string
  at: string
}

/** A mail that waits on this device. */
export interface EmailQueueEntry {
  /** The server sends one mail for each. */
  tempId: string
  type: EmailType
  sendInput: MailInput & { files: readonly MailFile[]; idempotencyKey: string }
  /** The invoice, quote or rental that it is about. */
  documentId: string
  /** The reminder that the mail is about, besides its invoice. */
  mahnungId?: string | undefined
  queuedAt: string
  /** The account that sends the mail: no other does. */
  uid: string
  tries: number
  /** ISO 8601; missing means at once. */
  nextTryAt?: string | undefined
  failure?: MailFailure | undefined
  /** Trying again by itself can't help. */
  isStuck?: boolean | undefined
}

/** Refusals that another try does not change. */
const lasting = new Set(['validation_failed', 'email_not_confirmed', 'no_such_kind', 'old_sum'])

const firstPauseMs = 30_000
const longestPauseMs = 60 * 60_000

/** How an entry goes on after a failure. */
export function afterFailure(entry: EmailQueueEntry, failure: MailFailure): EmailQueueEntry {
  if (failure.code === 'OFFLINE') return entry // nothing was tried
  const tries = entry.tries + 1
  const pause = Math.min(firstPauseMs * 2 ** entry.tries, longestPauseMs)
  return {
    ...entry,
    tries,
    failure,
    isStuck: lasting.has(failure.code),
    nextTryAt: new Date(Date.parse(failure.at) + pause).toISOString(),
  }
}

export const isDue = ({ isStuck, nextTryAt }: EmailQueueEntry, now: string): boolean =>
  !isStuck && (!nextTryAt || nextTryAt <= now)
