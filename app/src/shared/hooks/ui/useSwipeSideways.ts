import { type PointerEvent, useRef } from 'react'

const farEnough = 60

/** Calls back with 1 for a finger that moved left, to what comes next, and with -1 for the other way. */
export function useSwipeSideways(onSwipe: (step: 1 | -1) => void) {
  const start = useRef<{ x: number; y: number } | null>(null)
  return {
    onPointerDown: ({ pointerType, clientX: x, clientY: y, target }: PointerEvent) => {
      // A finger in a field moves the mark of its text, and swipes nothing.
      start.current = pointerType === 'touch' && !(target as Element).closest('input') ? { x, y } : null
    },
    onPointerUp: ({ clientX, clientY }: PointerEvent) => {
      const from = start.current
      start.current = null
      if (!from) return
      const across = clientX - from.x
      const down = clientY - from.y
      if (Math.abs(across) >= farEnough && Math.abs(across) > 2 * Math.abs(down)) onSwipe(across < 0 ? 1 : -1)
    },
    onPointerCancel: () => {
      start.current = null
    },
  }
}
