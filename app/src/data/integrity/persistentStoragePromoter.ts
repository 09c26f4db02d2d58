import { dayMs } from '@common/wallTime'
import { reportInfo, reportWarn } from '@/shared/services/logger'
import { getSetting, setSetting } from '@/shared/services/settings'

/** Asks the browser to keep this application's data even when the device runs short of room. */

export interface PersistenceAnswer {
  /** A request was made. */
  attempted: boolean
  granted: boolean
  reason:
    | 'unsupported'
    | 'safari-not-installed'
    | 'already-persisted'
    | 'granted'
    | 'denied'
    | 'error'
    | 'already-retried'
    | 'cooldown'
    | 'not-asked'
}

const source = 'persistentStoragePromoter'
const lastRequestKey = 'persistentStorage.lastRequestAt'
/** Browsers may ask the user, who should not be asked every day. */
const cooldownMs = 7 * dayMs

let first: Promise<PersistenceAnswer> | null = null
const usedTriggers = new Set<string>()

const withoutRequest = (reason: PersistenceAnswer['reason'], granted = false): PersistenceAnswer => ({
  attempted: false,
  granted,
  reason,
})

const isSafari = () =>
  /^((?!chrome|chromium|android|crios|fxios|edg).)*safari/i.test(navigator.userAgent ?? '')
/** Firefox asks the user, and goes on asking until there is an answer; other browsers decide by themselves. */
const isFirefox = () => /firefox/i.test(navigator.userAgent ?? '')
const isInstalled = () =>
  globalThis.matchMedia?.('(display-mode: standalone)').matches === true ||
  (navigator as { standalone?: boolean }).standalone === true

/** Why no request makes sense here, if so. */
function findObstacle(): PersistenceAnswer | null {
  if (typeof navigator === 'undefined' || !navigator.storage?.persist) return withoutRequest('unsupported')
  // Safari answers no to every page that is not installed.
  return isSafari() && !isInstalled() ? withoutRequest('safari-not-installed') : null
}

/** Safari deletes what a page keeps that nobody has opened for a week, unless it is installed. */
export const isClearedBySafari = (): boolean => findObstacle()?.reason === 'safari-not-installed'

const wasAskedLately = () => Date.now() - getSetting(lastRequestKey, 0) < cooldownMs

const isPersisted = async () => (await navigator.storage?.persisted?.()) === true

async function ask(label: string): Promise<PersistenceAnswer> {
  try {
    setSetting(lastRequestKey, Date.now())
    const granted = await navigator.storage.persist()
    const reason = granted ? 'granted' : 'denied'
    reportInfo({ message: `[persistentStorage] ${label} → ${reason}`, source })
    return { attempted: true, granted, reason }
  } catch (error) {
    const message = error instanceof Error ? error.message : String(error)
    reportWarn({ message: `[persistentStorage] ${label} threw`, error: message, source })
    return { attempted: true, granted: false, reason: 'error' }
  }
}

async function requestOnce(): Promise<PersistenceAnswer> {
  const obstacle = findObstacle()
  if (obstacle) return obstacle
  if (await isPersisted().catch(() => false)) return withoutRequest('already-persisted', true)
  if (isFirefox() && wasAskedLately()) return withoutRequest('cooldown')
  return ask('persist()')
}

/** Asks at most once per page; later calls get the same answer. */
export function requestPersistentStorage(): Promise<PersistenceAnswer> {
  first ??= requestOnce()
  return first
}

/** Looks whether the browser keeps the data, and asks nobody. */
export async function lookForPersistentStorage(): Promise<PersistenceAnswer> {
  const isThere = await isPersisted().catch(() => false)
  return isThere ? withoutRequest('already-persisted', true) : (findObstacle() ?? withoutRequest('not-asked'))
}

/** Asks the browser at the press of a button: neither an earlier answer nor the pause between requests counts. */
export async function askForPersistentStorage(): Promise<PersistenceAnswer> {
  const obstacle = findObstacle()
  if (obstacle) return obstacle
  const isThere = await isPersisted().catch(() => false)
  const answer = isThere ? withoutRequest('already-persisted', true) : await ask('persist() on request')
  if (answer.granted) first = Promise.resolve(answer)
  return answer
}

/** Asks again after a sign that the user means to stay, such as the installation. */
export async function retryPersistentStorage(trigger = 'engagement'): Promise<PersistenceAnswer> {
  const obstacle = findObstacle()
  if (obstacle) return obstacle
  const earlier = await first
  if (earlier?.granted) return earlier
  if (usedTriggers.has(trigger)) return withoutRequest('already-retried')
  usedTriggers.add(trigger)
  if (await isPersisted().catch(() => false)) {
    const answer = withoutRequest('already-persisted', true)
    first = Promise.resolve(answer)
    return answer
  }
  if (wasAskedLately()) return withoutRequest('cooldown')
  const answer = await ask(`retry(${trigger}) persist()`)
  if (answer.granted) first = Promise.resolve(answer)
  return answer
}
