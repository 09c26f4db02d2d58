/*
 * Sends this page's pointer to the room and keeps the latest one heard from each other page.
 * Pointing only stores what is wanted, and a pacer sends it with pauses of 100 ms. Messages heard
 * go into a map by page, from which a new list is built for the subscribers.
 */
import { isEqual } from '@/shared/utils/difference'
import { createPacer } from './createPacer'
import { type CursorAnchor, readCursorAnchor } from './cursorAnchor'
import { type PageSelf, type RoomLine, senderOf } from './roomLine'

const event = 'cursor'
const pauseMs = 100
/** A pointer that rests only covers what is below it. */
const restMs = 6000

/** Where somebody else points at this moment. */
export interface RemoteCursor extends PageSelf {
  anchor: CursorAnchor
}

/** Tells the other pages of a project where this one's pointer is, and knows theirs. */
export function createCursors(line: RoomLine, self: PageSelf) {
  const others = new Map<string, { cursor: RemoteCursor; rest: ReturnType<typeof setTimeout> }>()
  const listeners = new Set<() => void>()
  let cursors: readonly RemoteCursor[] = []
  let said: CursorAnchor | null = null
  let wanted: CursorAnchor | null = null

  const publish = () => {
    // The array is replaced with each change and stays the same in between, so it can be compared
    // by reference.
    cursors = [...others.values()].map(({ cursor }) => cursor)
    for (const listener of listeners) listener()
  }
  const forget = (instanceId: string) => {
    clearTimeout(others.get(instanceId)?.rest)
    if (others.delete(instanceId)) publish()
  }
  const pacer = createPacer(() => {
    // Read when the pacer runs, so places passed during a pause are skipped, and a pointer back
    // where it was sends nothing.
    if (isEqual(said, wanted)) return
    said = wanted
    line.send(event, { ...self, anchor: said })
  }, pauseMs)

  const stopHearing = line.hear(event, (message) => {
    const sender = senderOf(message, self)
    if (!sender) return
    const { instanceId } = sender
    const anchor = readCursorAnchor(message.anchor)
    if (!anchor) return forget(instanceId)
    // The old timer would remove the newer cursor: after messages at 0 s and 5 s it must last
    // until 11 s, not 6 s.
    clearTimeout(others.get(instanceId)?.rest)
    const rest = setTimeout(() => forget(instanceId), restMs)
    others.set(instanceId, { cursor: { ...sender, anchor }, rest })
    publish()
  })

  return {
    getCursors: () => cursors,
    subscribe(listener: () => void): () => void {
      listeners.add(listener)
      return () => void listeners.delete(listener)
    },
    /** Null once the pointer has left the page. */
    point(anchor: CursorAnchor | null) {
      wanted = anchor
      pacer.request()
    },
    forget,
    close() {
      stopHearing()
      pacer.stop()
      for (const { rest } of others.values()) clearTimeout(rest)
      listeners.clear()
    },
  }
}
