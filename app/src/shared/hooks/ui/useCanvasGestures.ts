import { type RefObject, useEffect, useRef, useState } from 'react'
import { type BoardView, type Point, pinch, zoomAt } from '@/data/preproduction/moodboard'

interface HandsOptions {
  element: RefObject<HTMLElement | null>
  changeView: (change: (view: BoardView) => BoardView) => void
  /** Two fingers have turned by so many degrees since they came down. */
  onTwist: (degrees: number) => void
}

const wholeView: BoardView = { scale: 1, panX: 0, panY: 0 }

type Press = Pick<PointerEvent, 'pointerId' | 'clientX' | 'clientY'>

/**
 * What hands do on every canvas: the wheel moves the view, with Ctrl it zooms, and so do two fingers. What a single
 * pointer does is for the canvas to say: it gets the pointer's steps.
 */
export function useCanvasGestures(options: HandsOptions) {
  const latest = useRef(options)
  latest.current = options
  const [hands] = useState(() => createHands(latest))
  useEffect(() => hands.listen(), [hands])
  return hands
}

export type CanvasGestures = ReturnType<typeof createHands>

function createHands(latest: RefObject<HandsOptions>) {
  const pointers = new Map<number, Point>()
  let isSpaceDown = false
  let isPinching = false
  let twist = 0

  const placeOf = ({ clientX, clientY }: Pick<Press, 'clientX' | 'clientY'>): Point => {
    const edge = latest.current.element.current?.getBoundingClientRect()
    return { x: clientX - (edge?.left ?? 0), y: clientY - (edge?.top ?? 0) }
  }
  const panBy = (x: number, y: number) =>
    latest.current.changeView((view) => ({ ...view, panX: view.panX + x, panY: view.panY + y }))

  return {
    placeOf,
    panBy,
    /** The middle button and Space move the view with every tool. */
    wantsView: ({ button }: Pick<PointerEvent, 'button'>) => button === 1 || isSpaceDown,
    /** Where the pointers are that are pressed now. */
    places: () => [...pointers.values()],
    /** Notes a press. Answers false for a second finger: what the first one has begun is to be given up. */
    press(event: Press): boolean {
      pointers.set(event.pointerId, placeOf(event))
      latest.current.element.current?.setPointerCapture(event.pointerId)
      if (pointers.size > 1 && !isPinching) twist = 0
      isPinching ||= pointers.size > 1
      return !isPinching
    },
    /** How far a single pressed pointer has come since it was last heard of; null for all others. */
    follow(event: Press): Point | null {
      const before = pointers.get(event.pointerId)
      if (!before) return null
      const at = placeOf(event)
      const other = [...pointers].find(([id]) => id !== event.pointerId)?.[1]
      pointers.set(event.pointerId, at)
      if (!isPinching) return { x: at.x - before.x, y: at.y - before.y }
      if (!other) return null
      const stepOf = (view: BoardView) => pinch(view, [before, other], [at, other])
      latest.current.changeView((view) => stepOf(view).view)
      const { turn } = stepOf(wholeView)
      twist += turn
      if (turn) latest.current.onTwist(twist)
      return null
    },
    /** Answers what this ends: the work of one pointer, or that of two fingers, once both are gone. */
    release(event: Pick<Press, 'pointerId'>): 'single' | 'pinch' | null {
      pointers.delete(event.pointerId)
      if (!isPinching) return 'single'
      if (pointers.size) return null
      isPinching = false
      return 'pinch'
    },
    listen() {
      const element = latest.current.element.current
      const handleWheel = (event: WheelEvent) => {
        event.preventDefault()
        const at = placeOf(event)
        if (event.ctrlKey || event.metaKey)
          latest.current.changeView((view) => zoomAt(view, Math.exp(-event.deltaY / 200), at))
        else panBy(-event.deltaX, -event.deltaY)
      }
      const handleKey = (event: KeyboardEvent) => {
        if (event.key === ' ') isSpaceDown = event.type === 'keydown'
      }
      // React listens passively, and the page would scroll along.
      element?.addEventListener('wheel', handleWheel, { passive: false })
      window.addEventListener('keydown', handleKey)
      window.addEventListener('keyup', handleKey)
      return () => {
        element?.removeEventListener('wheel', handleWheel)
        window.removeEventListener('keydown', handleKey)
        window.removeEventListener('keyup', handleKey)
      }
    },
  }
}
