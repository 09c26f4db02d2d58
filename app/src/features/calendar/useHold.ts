import { type PointerEvent as ReactPointerEvent, type RefObject, useCallback, useEffect, useRef } from 'react'

/** A shorter touch scrolls, or opens what it meets. */
const holdMs = 300
/** No finger keeps quite still. */
const slack = 8

/**
 * Lets fingers drag what they have held for a moment. Answers a function that begins a drag: at once for a mouse, for a
 * finger after that moment. Once something is held, the browser no longer takes the moving finger for scrolling, which
 * would end the drag.
 */
export function useHold(area: RefObject<HTMLElement | null>) {
  const isHeld = useRef(false)
  const end = useRef<() => void>(undefined)
  const keepHeld = useCallback((event: Event) => {
    if (isHeld.current && event.cancelable) event.preventDefault()
  }, [])
  useEffect(() => {
    const { current } = area
    // Browsers ask at the beginning of a touch who may stop it: a listener that came later would be too late.
    current?.addEventListener('touchmove', keepHeld, { passive: false })
    current?.addEventListener('contextmenu', keepHeld)
    return () => {
      current?.removeEventListener('touchmove', keepHeld)
      current?.removeEventListener('contextmenu', keepHeld)
      end.current?.()
    }
  }, [area, keepHeld])

  return (event: ReactPointerEvent, begin: () => void) => {
    if (event.pointerType !== 'touch') {
      begin()
      return
    }
    end.current?.()
    if (!event.isPrimary) return
    const timer = setTimeout(() => {
      isHeld.current = true
      begin()
    }, holdMs)
    const move = ({ clientX, clientY }: PointerEvent) => {
      if (!isHeld.current && Math.hypot(clientX - event.clientX, clientY - event.clientY) > slack)
        end.current?.()
    }
    const letGo = () => end.current?.()
    // In another week an event has another element. The first one still hears of its finger, and nobody around it does.
    const { target } = event
    target.addEventListener('touchmove', keepHeld, { passive: false })
    end.current = () => {
      clearTimeout(timer)
      target.removeEventListener('touchmove', keepHeld)
      isHeld.current = false
      end.current = undefined
      window.removeEventListener('pointermove', move)
      window.removeEventListener('pointerup', letGo)
      window.removeEventListener('pointercancel', letGo)
    }
    window.addEventListener('pointermove', move)
    window.addEventListener('pointerup', letGo)
    window.addEventListener('pointercancel', letGo)
  }
}
