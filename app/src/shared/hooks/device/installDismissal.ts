import { keyValueStore } from '@/shared/services/keyValueStore'

const permanentKey = 'kelvora_pwa_dismissed'
const sessionKey = 'kelvora_pwa_session_dismissed'

/** What can be read at once; a blocked storage counts as not dismissed. */
export function isDismissedNow(): boolean {
  try {
    return Boolean(sessionStorage.getItem(sessionKey) || localStorage.getItem(permanentKey))
  } catch {
    return false
  }
}

/** Asks the second store as well, which outlives a cleared local storage. */
export async function isDismissed(): Promise<boolean> {
  if (isDismissedNow()) return true
  return (await keyValueStore.getItem(permanentKey).catch(() => null)) === 'true'
}

export function dismissForSession(): void {
  try {
    sessionStorage.setItem(sessionKey, 'true')
  } catch {
    // The offer may then come again.
  }
}

export function dismissForGood(): void {
  try {
    localStorage.setItem(permanentKey, 'true')
  } catch {
    // The other store remembers the answer.
  }
  keyValueStore.setItem(permanentKey, 'true').catch(() => {}) // The copy above holds the answer.
}
