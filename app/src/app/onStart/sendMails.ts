/*
 * Delivers waiting mails through a queue while an account syncs, and finishes those that somebody
 * sent by hand. Both ways load the mail code and the kinds of mail that features define only when
 * there is something to do.
 */
import type { MailKinds } from '@/core/mail'
import { whileSyncing } from '@/data/auth'
import { eventBus } from '@/shared/services/eventBus'
import { reportError } from '@/shared/services/logger'
import { followQueue } from '../followQueue'

/**
 * Without the eager option these are functions, so no feature is loaded until one is called.
 */
const modules = import.meta.glob<{ mailKinds: MailKinds }>('../../features/*/mailKinds.ts')

async function loadMails() {
  const [mails, ...loaded] = await Promise.all([
    import('@/core/mail'),
    ...Object.values(modules).map((load) => load()),
  ])
  // Merged into one table by key: where two features define the same key, the later one wins.
  const kinds: MailKinds = Object.assign({}, ...loaded.map(({ mailKinds }) => mailKinds))
  return { ...mails, kinds }
}

async function send(uid: string): Promise<boolean> {
  const { drainMails, kinds } = await loadMails()
  return drainMails(uid, kinds)
}

const report = (error: unknown) =>
  reportError({ message: 'The waiting mails could not be sent', error, source: 'sendMails' })

async function finish({ tempId }: { tempId: string }): Promise<void> {
  const { finishByHand, kinds } = await loadMails()
  await finishByHand(tempId, kinds)
}

/** Sends what people wrote, for as long as somebody is signed in who lets it leave the device. */
export default function startSendingMails(): Promise<void> {
  // Subscribed outside whileSyncing, so mails sent by hand are finished without an account too.
  eventBus.subscribe('mail:sent-by-hand', (mail) => void finish(mail).catch(report))
  return whileSyncing(async (uid) =>
    followQueue({ event: 'mail:waiting', deliver: () => send(uid), onFailure: report }),
  )
}
