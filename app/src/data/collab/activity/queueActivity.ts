import { authSettled, getCurrentUid } from '@/data/auth'
import { enqueueSideEffect } from '@/data/sync/side-effects/queue'
import { getSetting, setSetting } from '@/shared/services/settings'
import { generateId } from '@/shared/utils/generateId'

interface Waiting {
  token: string
  uid: string | null
  payload: unknown
}

const key = 'activity.unqueued'
const readWaiting = () => getSetting<readonly Waiting[]>(key, [])

async function queue({ token, payload }: Waiting): Promise<void> {
  await enqueueSideEffect('project-activity', payload, { clientToken: token })
  const left = readWaiting().filter((entry) => entry.token !== token)
  setSetting(key, left.length ? left : null)
}

/**
 * Queues rows that already have their ids. A page on its way out doesn't wait for the queue's database: this storage takes
 * them at once, and the next start queues what still lies there.
 */
export function queueActivity(payload: unknown): Promise<void> {
  const waiting = { token: generateId(), uid: getCurrentUid(), payload }
  setSetting(key, [...readWaiting(), waiting])
  return queue(waiting)
}

/** Queues what the last page could not. Entries that got there all the same have the same ids, so the server has each once. */
export async function queueLeftActivity(): Promise<void> {
  await authSettled() // until then it is nobody's device, and every entry somebody else's
  const all = readWaiting()
  const own = all.filter(({ uid }) => uid === getCurrentUid())
  // What somebody else did on this device is not told in the name of whoever uses it now.
  if (own.length < all.length) setSetting(key, own.length ? own : null)
  for (const waiting of own) await queue(waiting)
}
