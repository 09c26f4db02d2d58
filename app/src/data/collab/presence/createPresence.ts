import type { PresenceStatus } from './createActivityTracker'
import { createPacer } from './createPacer'
import { type PageSelf, type RoomLine, senderOf } from './roomLine'

const event = 'presence'
const heartbeatMs = 5000
const silenceMs = 12_000
/** An arrow key that is held down passes dozens of rows. */
const focusPauseMs = 150
/** Browsers slow down the timers of pages that nobody sees. */
const hiddenSilenceMs = 90_000

/** Another open page in the same project. */
export interface PresentPage extends PageSelf {
  status: PresenceStatus
  /** The field or record that has the focus there. */
  focus: string | null
}

interface Peer {
  page: PresentPage
  silence: ReturnType<typeof setTimeout>
}

/**
 * Knows which pages have the same project open. Whoever comes says so once and is answered; after that pages
 * tell each other regularly that they are still there, and one that is alone keeps quiet.
 */
export function createPresence(
  line: RoomLine,
  self: PageSelf,
  { onNewcomer, onGone }: { onNewcomer: () => void; onGone: (instanceId: string) => void },
) {
  const peers = new Map<string, Peer>()
  const listeners = new Set<() => void>()
  let pages: readonly PresentPage[] = []
  let remoteFocusMap: ReadonlyMap<string, PresentPage> = new Map()
  let status: PresenceStatus = 'online'
  let focus: string | null = null
  let heartbeat: ReturnType<typeof setInterval> | undefined

  const publish = () => {
    pages = [...peers.values()].map(({ page }) => page)
    remoteFocusMap = new Map(pages.flatMap((page) => (page.focus ? [[page.focus, page]] : [])))
    if (!peers.size) {
      clearInterval(heartbeat)
      heartbeat = undefined
    }
    // One timer all the time: others come, go and move more often than it beats.
    else heartbeat ??= setInterval(say, heartbeatMs)
    for (const listener of listeners) listener()
  }
  function say(more?: { isHello?: true; isGone?: true }) {
    line.send(event, { ...self, status, focus, isHidden: document.visibilityState === 'hidden', ...more })
  }
  const focusPacer = createPacer(() => {
    if (peers.size) say()
  }, focusPauseMs)
  const sayHello = () => say({ isHello: true })
  const sayGoodbye = () => {
    if (peers.size) say({ isGone: true })
  }
  const forget = (instanceId: string) => {
    clearTimeout(peers.get(instanceId)?.silence)
    if (!peers.delete(instanceId)) return
    publish()
    onGone(instanceId)
  }

  const stopHearing = line.hear(event, (message) => {
    const sender = senderOf(message, self)
    if (!sender) return
    const { instanceId } = sender
    if (message.isGone) return forget(instanceId)
    const known = peers.get(instanceId)
    clearTimeout(known?.silence)
    const page: PresentPage = {
      ...sender,
      status: message.status === 'away' ? 'away' : 'online',
      focus: typeof message.focus === 'string' ? message.focus : null,
    }
    const silence = setTimeout(
      () => {
        forget(instanceId)
        sayHello() // Only the connection may have been gone: then both would keep quiet for good.
      },
      message.isHidden ? hiddenSilenceMs : silenceMs,
    )
    peers.set(instanceId, { page, silence })
    if (!known || known.page.status !== page.status || known.page.focus !== page.focus) publish()
    if (message.isHello) say()
    if (message.isHello || !known) onNewcomer()
  })
  const stopJoining = line.onJoined(sayHello)
  window.addEventListener('pagehide', sayGoodbye)
  window.addEventListener('pageshow', sayHello)
  sayHello() // The channel may be open already.

  return {
    getPages: () => pages,
    /** Fields and records to who is there on another page. */
    getRemoteFocusMap: () => remoteFocusMap,
    subscribe(listener: () => void): () => void {
      listeners.add(listener)
      return () => void listeners.delete(listener)
    },
    setStatus(next: PresenceStatus) {
      status = next
      if (peers.size) say()
    },
    setFocus(next: string | null) {
      if (next === focus) return
      focus = next
      focusPacer.request()
    },
    close() {
      sayGoodbye()
      window.removeEventListener('pagehide', sayGoodbye)
      window.removeEventListener('pageshow', sayHello)
      stopJoining()
      stopHearing()
      for (const { silence } of peers.values()) clearTimeout(silence)
      clearInterval(heartbeat)
      focusPacer.stop()
      listeners.clear()
    },
  }
}
