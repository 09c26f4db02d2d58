import { type TouchEvent, useEffect, useRef } from 'react'

const holdTime = 500
/** How far a resting finger may move, in pixels. */
const tolerance = 10

/**
 * A long press on a touch screen. Some phones report one as `contextmenu`, iPhones report none: `take` answers
 * whether the press is still to be acted on, for whichever comes first.
 */
export function useLongPress(onLongPress: (target: Element) => void) {
  const timer = useRef<ReturnType<typeof setTimeout>>(undefined)
  const start = useRef({ x: 0, y: 0 })
  const isTaken = useRef(false)
  const cancel = () => clearTimeout(timer.current)
  useEffect(() => () => clearTimeout(timer.current), [])

  const take = () => {
    cancel()
    if (isTaken.current) return false
    isTaken.current = true
    return true
  }
  const end = () => {
    cancel()
    isTaken.current = false
  }
  return {
    take,
    handlers: {
      onTouchStart: ({ touches, target }: TouchEvent) => {
        end()
        const touch = touches[0]
        if (!touch || touches.length > 1) return
        start.current = { x: touch.clientX, y: touch.clientY }
        timer.current = setTimeout(() => take() && onLongPress(target as Element), holdTime)
      },
      onTouchMove: ({ touches }: TouchEvent) => {
        const touch = touches[0]
        const { x, y } = start.current
        if (touch && Math.hypot(touch.clientX - x, touch.clientY - y) > tolerance) cancel()
      },
      onTouchCancel: end,
      onTouchEnd: (event: TouchEvent) => {
        // A click would follow, and undo what the long press has done.
        if (isTaken.current) event.preventDefault()
        end()
      },
    },
  }
}
