import { MousePointer2 } from 'lucide-react'
import { type CSSProperties, useEffect, useLayoutEffect, useRef, useSyncExternalStore } from 'react'
import type { RemoteCursor } from '@/data/collab/presence/createCursors'
import { anchorCursor, findCursorAnchor, resolveCursorPosition } from '@/data/collab/presence/cursorAnchor'
import {
  colleagueOf,
  type JoinedRoom,
  useJoinedRoom,
  usePresentPages,
} from '@/shared/hooks/collab/useProjectRoom'
import { useContentSize } from '@/shared/hooks/ui/useContentSize'
import { useMediaQuery } from '@/shared/hooks/ui/useMediaQuery'
import { useRepaintCounter } from '@/shared/hooks/ui/useRepaintCounter'
import './LiveCursors.css'

/** Where pointers of others are shown: a phone has no room for them, and whoever asked for less motion gets none. */
const wanted = '(min-width: 768px) and (prefers-reduced-motion: no-preference)'

/** Where the others point while they plan the same project. Stands right before the page that it covers. */
export function LiveCursors({ page }: { page: HTMLElement | null }) {
  const room = useJoinedRoom()
  const hasCompany = usePresentPages(room).length > 0
  const isWanted = useMediaQuery(wanted)
  if (!room || !hasCompany || !page) return null
  return (
    <>
      <OwnPointer room={room} page={page} />
      {isWanted && <Cursors room={room} page={page} />}
    </>
  )
}

interface CursorsProps {
  room: JoinedRoom
  page: HTMLElement
}

/** Draws nothing: tells the others where this person points. */
function OwnPointer({ room: { cursors }, page }: CursorsProps) {
  useEffect(() => {
    const handleMove = ({ target, clientX, clientY, pointerType }: PointerEvent) => {
      // A finger points at nothing while it scrolls.
      if (pointerType !== 'touch') cursors.point(anchorCursor(target, clientX, clientY))
    }
    const handleLeave = () => cursors.point(null)
    page.addEventListener('pointermove', handleMove, { passive: true })
    page.addEventListener('pointerleave', handleLeave)
    return () => {
      page.removeEventListener('pointermove', handleMove)
      page.removeEventListener('pointerleave', handleLeave)
      handleLeave()
    }
  }, [cursors, page])
  return null
}

function Cursors({ room, page }: CursorsProps) {
  const { subscribe, getCursors } = room.cursors
  const cursors = useSyncExternalStore(subscribe, getCursors).filter(({ uid }) => room.members.has(uid))
  return cursors.length ? <Overlay cursors={cursors} room={room} page={page} /> : null
}

function Overlay({ cursors, room, page }: CursorsProps & { cursors: readonly RemoteCursor[] }) {
  const { width, height } = useContentSize(page)
  useRepaintCounter(page)
  return (
    <div className="live-cursors" aria-hidden="true">
      <div style={{ width, height }}>
        {cursors.map((cursor) => (
          <Cursor key={cursor.instanceId} cursor={cursor} room={room} page={page} />
        ))}
      </div>
    </div>
  )
}

function Cursor({ cursor: { uid, anchor }, room, page }: CursorsProps & { cursor: RemoteCursor }) {
  const mark = useRef<HTMLSpanElement>(null)
  const { displayName, color } = colleagueOf(room, uid)
  // The place is found with every repaint: what the cursor points at has moved, come or gone.
  useLayoutEffect(() => {
    if (!mark.current) return
    const place = resolveCursorPosition(page, findCursorAnchor(page, anchor.id), anchor)
    mark.current.hidden = !place
    if (place) mark.current.style.translate = `${place.left}px ${place.top}px`
  })
  // The cursor is hidden until it has a place, or it would fly there from the corner of the page.
  return (
    <span ref={mark} hidden className="live-cursor" style={{ '--p': color } as CSSProperties}>
      <MousePointer2 />
      {/* First names are what people call each other. */}
      <em>{displayName?.split(/[\s@]/)[0]}</em>
    </span>
  )
}
