import { reportInfo } from './logger'

let running = 0
let screen: Promise<WakeLockSentinel | null> | null = null

const askBeforeLeaving = (event: Event) => event.preventDefault()

/** The browser lets the screen sleep whenever the page is hidden; it has to be asked anew. */
function keepAwake() {
  if (!running || document.visibilityState !== 'visible') return
  screen =
    navigator.wakeLock?.request('screen').catch((error: unknown) => {
      reportInfo({ message: 'The screen may go to sleep', error, source: 'longWork' })
      return null
    }) ?? null
}

/** Whether something runs that a new page would break off. */
export const isPageHeld = (): boolean => running > 0

/**
 * Holds the page for work that ends with it, such as copying a card: the screen stays awake, closing asks
 * first, and no new version reloads it. Answers how to let go.
 */
export function holdPage(): () => void {
  running += 1
  if (running === 1) {
    window.addEventListener('beforeunload', askBeforeLeaving)
    document.addEventListener('visibilitychange', keepAwake)
    keepAwake()
  }
  let isHeld = true
  return () => {
    if (!isHeld) return
    isHeld = false
    running -= 1
    if (running) return
    window.removeEventListener('beforeunload', askBeforeLeaving)
    document.removeEventListener('visibilitychange', keepAwake)
    void screen?.then((lock) => lock?.release())
    screen = null
  }
}
