import type { EmailQueueEntry, EmailType } from '@/data/mail'
import { deliverEmail } from '@/data/mail/services/deliverEmail'
import { drainEmailQueue } from '@/data/mail/services/emailQueue'
import { storageNames } from '@/shared/services/storageNames'
import { announceMails } from './mailStore'

/** What a kind of mail means to the record that it is about. */
export interface MailKind {
  /** Nobody should get it any more, as when its document is gone. */
  isObsolete?: (entry: EmailQueueEntry) => boolean | Promise<boolean>
  /** It has left. Resolves once that is kept; may come twice for one mail, with the same `messageId`. */
  noteSent: (entry: EmailQueueEntry, messageId: string) => Promise<void>
}

export type MailKinds = Partial<Record<EmailType, MailKind>>

/** Sends what waits for this person. One window of a device at a time does so. */
export async function drainMails(uid: string, kinds: MailKinds): Promise<void> {
  const drain = () =>
    drainEmailQueue({
      uid,
      shouldSkip: (entry) => kinds[entry.type]?.isObsolete?.(entry) ?? false,
      async send(entry) {
        const answer = await deliverEmail(entry)
        await kinds[entry.type]?.noteSent(entry, answer.messageId)
        return answer
      },
      onChange: announceMails,
    })
  await (navigator.locks ? navigator.locks.request(storageNames.mailLock, drain) : drain())
}
