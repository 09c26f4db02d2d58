import { eventBus } from '@/shared/services/eventBus'
import { openBroadcastChannel } from '@/shared/services/openBroadcastChannel'
import { storageNames } from '@/shared/services/storageNames'

interface Queue {
  /** The event by which a window says that something waits. */
  event: 'mail:waiting' | 'sync:side-effects-queued'
  /** Delivers what is due; answers whether anything is left for another try. */
  deliver: () => Promise<boolean>
  onFailure: (error: unknown) => void
}

const pauseMs = 60_000

/**
 * Delivers what waits in a queue of this device: at once, and each minute for as long as anything is left. An empty
 * queue rests until something comes, in whichever window. Answers how to stop.
 */
export function followQueue({ event, deliver, onFailure }: Queue): () => void {
  const channel = openBroadcastChannel(storageNames.queueChannel)
  let running = Promise.resolve()
  let timer: ReturnType<typeof setTimeout> | undefined
  let isStopped = false

  async function work() {
    if (isStopped) return
    clearTimeout(timer)
    const isLeft =
      navigator.onLine === false ||
      (await deliver().catch((error: unknown) => {
        onFailure(error)
        return true
      }))
    if (isLeft && !isStopped) timer = setTimeout(look, pauseMs)
  }
  const look = () => {
    running = running.then(work)
  }
  const tellAll = () => {
    // The window in which it was written may close before it is sent.
    channel?.postMessage(event)
    look()
  }
  /** A window that slept, or whose neighbour died, may have missed the word. */
  const lookAgain = () => {
    if (!document.hidden) look()
  }

  const stopHearing = eventBus.subscribe(event, tellAll)
  channel?.addEventListener('message', ({ data }) => {
    if (data === event) look()
  })
  window.addEventListener('online', look)
  document.addEventListener('visibilitychange', lookAgain)
  look()
  return () => {
    isStopped = true
    clearTimeout(timer)
    stopHearing()
    channel?.close()
    window.removeEventListener('online', look)
    document.removeEventListener('visibilitychange', lookAgain)
  }
}
