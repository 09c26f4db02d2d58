/*
 * Moves a sheet along with the pointer that pulls it down, and closes it after a long or a quick
 * pull. The press stores the sheet and its starting point in a ref, moves read them, and the end
 * clears them.
 */
import { type PointerEvent, useRef } from 'react'

const farEnough = 90
const quick = 0.5 // pixels a millisecond

/** Lets a sheet be pulled down by its head; put the handlers there. */
export function useSwipeToClose(onClose: () => void) {
  const drag = useRef<{ sheet: HTMLElement; from: number; since: number } | null>(null)

  const end = (event: PointerEvent<HTMLElement>, mayClose: boolean) => {
    const current = drag.current
    drag.current = null
    if (!current) return
    const distance = event.clientY - current.from
    const speed = distance / Math.max(1, event.timeStamp - current.since)
    current.sheet.style.transition = ''
    current.sheet.style.transform = ''
    // Above 90 pixels any speed closes; above 20 it takes more than 0.5: 40 pixels in 50 ms make
    // 0.8 and close, in 100 ms only 0.4, and the sheet stays open.
    if (!mayClose || (distance <= farEnough && (distance <= 20 || speed <= quick))) return
    // A field may still hold what was typed last.
    if (document.activeElement instanceof HTMLElement) document.activeElement.blur()
    onClose()
  }

  return {
    onPointerDown: (event: PointerEvent<HTMLElement>) => {
      const sheet = event.currentTarget.closest<HTMLElement>('[role="dialog"], [role="alertdialog"]')
      const isSheet = window.matchMedia('(max-width: 767px)').matches
      if (!sheet || !isSheet || (event.target as Element).closest('button, a, input')) return
      // Captured, the pointer goes on reporting here after it has left the head.
      event.currentTarget.setPointerCapture(event.pointerId)
      drag.current = { sheet, from: event.clientY, since: event.timeStamp }
      sheet.style.transition = 'none'
    },
    onPointerMove: (event: PointerEvent<HTMLElement>) => {
      const current = drag.current
      if (current)
        current.sheet.style.transform = `translateY(${Math.max(0, event.clientY - current.from)}px)`
    },
    onPointerUp: (event: PointerEvent<HTMLElement>) => end(event, true),
    onPointerCancel: (event: PointerEvent<HTMLElement>) => end(event, false),
  }
}
