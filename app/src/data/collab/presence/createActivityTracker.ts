/**
 * Turns input events and page visibility into one status for a single listener, which hears only
 * of changes. Input sets 'online' and restarts a three-minute timer that ends in 'away'; a hidden
 * page is 'away' at once, and one shown again counts as active.
 */
export type PresenceStatus = 'online' | 'away' | 'offline'

const idleMs = 3 * 60_000
const signsOfLife = ['mousemove', 'keydown', 'pointerdown', 'touchstart', 'scroll'] as const

/** Whether the person at this page is there. */
export function createActivityTracker() {
  let status: PresenceStatus = 'online'
  let onStatus: ((status: PresenceStatus) => void) | null = null
  let idleTimer: ReturnType<typeof setTimeout> | undefined
  let listening: AbortController | null = null

  const change = (next: PresenceStatus) => {
    if (next === status) return
    status = next
    onStatus?.(next)
  }
  const handleActivity = () => {
    clearTimeout(idleTimer)
    change('online')
    idleTimer = setTimeout(() => change('away'), idleMs)
  }
  const handleVisibility = () => {
    if (document.visibilityState !== 'hidden') return handleActivity()
    clearTimeout(idleTimer)
    change('away')
  }
  const stop = () => {
    // One abort takes off all the event listeners, so a second start doesn't hear anything twice.
    listening?.abort()
    listening = null
    clearTimeout(idleTimer)
    onStatus = null
    // Set without telling anyone. In start this makes the first 'online' a change, which the new
    // listener hears at once.
    status = 'offline'
  }

  return {
    start(listener: (status: PresenceStatus) => void) {
      stop()
      onStatus = listener
      listening = new AbortController()
      const { signal } = listening
      for (const event of signsOfLife)
        window.addEventListener(event, handleActivity, { passive: true, signal })
      document.addEventListener('visibilitychange', handleVisibility, { signal })
      handleActivity()
    },
    stop,
    getStatus: () => status,
  }
}
