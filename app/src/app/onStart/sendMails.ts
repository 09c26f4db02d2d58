import type { MailKinds } from '@/core/mail'
import { whileSyncing } from '@/data/auth'
import { eventBus } from '@/shared/services/eventBus'
import { reportError } from '@/shared/services/logger'

const intervalMs = 60_000

const modules = import.meta.glob<{ mailKinds: MailKinds }>('../../features/*/mailKinds.ts')

async function send(uid: string): Promise<void> {
  const [{ drainMails }, ...loaded] = await Promise.all([
    import('@/core/mail'),
    ...Object.values(modules).map((load) => load()),
  ])
  await drainMails(uid, Object.assign({}, ...loaded.map(({ mailKinds }) => mailKinds)))
}

/** Sends what people wrote, for as long as somebody is signed in who lets it leave the device. */
export default function startSendingMails(): Promise<void> {
  return whileSyncing(async (uid) => {
    let running = Promise.resolve()
    const start = () => {
      if (!navigator.onLine) return
      running = running
        .then(() => send(uid))
        .catch((error: unknown) =>
          reportError({ message: 'The waiting mails could not be sent', error, source: 'sendMails' }),
        )
    }
    const stopHearing = eventBus.subscribe('mail:waiting', start)
    const timer = setInterval(start, intervalMs)
    window.addEventListener('online', start)
    start()
    return () => {
      stopHearing()
      clearInterval(timer)
      window.removeEventListener('online', start)
    }
  })
}
