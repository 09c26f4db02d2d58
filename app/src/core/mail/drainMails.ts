import type { EmailQueueEntry, EmailType } from '@/data/mail'
import { deliverEmail } from '@/data/mail/services/deliverEmail'
import { drainEmailQueue, listEmails, removeEmail } from '@/data/mail/services/emailQueue'
import { recordMahnungSent } from '@/data/mail/services/recordMahnungSent'
import { eventBus } from '@/shared/services/eventBus'
import { storageNames } from '@/shared/services/storageNames'
import { announceMails } from './mailStore'

declare module '@/shared/services/eventBus' {
  interface AppEvents {
    'mahnung:message-id-recorded': { invoiceId: string; mahnungId: string; messageId: string }
  }
}

/** What a kind of mail means to the record that it is about. */
export interface MailKind {
  /** Nobody should get it any more, as when its document is gone. */
  isObsolete?: (entry: EmailQueueEntry) => boolean | Promise<boolean>
  /**
   * Notes that the mail has left, and resolves once that is kept. It may be called twice for one mail, with the
   * same `messageId`, which is empty where the person sent it another way.
   */
  noteSent: (entry: EmailQueueEntry, messageId: string) => Promise<void>
}

export type MailKinds = Partial<Record<EmailType, MailKind>>

function tellOfReminder(invoiceId: string, mahnungId: string, messageId: string): void {
  const sent = { invoiceId, mahnungId, messageId }
  // Reported there. The invoice itself knows by now, and nobody waits for the server's list.
  void recordMahnungSent(sent).catch(() => {})
  eventBus.publish('mahnung:message-id-recorded', sent)
}

/**
 * Sends what waits for this person; answers whether any of it is left for another try. One window of a device at a time
 * does so.
 */
export async function drainMails(uid: string, kinds: MailKinds): Promise<boolean> {
  const drain = () =>
    drainEmailQueue({
      uid,
      shouldSkip: (entry) => kinds[entry.type]?.isObsolete?.(entry) ?? false,
      async send(entry) {
        const answer = await deliverEmail(entry)
        await kinds[entry.type]?.noteSent(entry, answer.messageId)
        if (entry.mahnungId) tellOfReminder(entry.documentId, entry.mahnungId, answer.messageId)
        return answer
      },
      onChange: announceMails,
    })
  await (navigator.locks ? navigator.locks.request(storageNames.mailLock, drain) : drain())
  return (await listEmails()).some((entry) => entry.uid === uid && !entry.isStuck)
}

export async function finishByHand(tempId: string, kinds: MailKinds): Promise<void> {
  const entry = (await listEmails()).find((waiting) => waiting.tempId === tempId)
  if (!entry) return
  await kinds[entry.type]?.noteSent(entry, '')
  await removeEmail(entry)
  announceMails()
}
