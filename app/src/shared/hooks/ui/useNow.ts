import { useSyncExternalStore } from 'react'

const tickMs = 60_000
const listeners = new Set<() => void>()
let now = Date.now()
let timer: ReturnType<typeof setInterval> | undefined

function tick() {
  now = Date.now()
  for (const listener of listeners) listener()
}
const lookAgain = () => {
  if (!document.hidden) tick()
}

/** Calls back once a minute, and as soon as somebody looks at the page again: its timers may have rested. */
export function subscribeToClock(listener: () => void): () => void {
  if (!listeners.size) {
    now = Date.now()
    timer = setInterval(tick, tickMs)
    document.addEventListener('visibilitychange', lookAgain)
  }
  listeners.add(listener)
  return () => {
    listeners.delete(listener)
    if (listeners.size) return
    clearInterval(timer)
    document.removeEventListener('visibilitychange', lookAgain)
  }
}

/** The time in milliseconds, the same for everything on the page. */
export const useNow = (): number => useSyncExternalStore(subscribeToClock, () => now)
