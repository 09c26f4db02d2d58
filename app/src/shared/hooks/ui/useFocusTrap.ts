import { type RefObject, useEffect } from 'react'
import { findFocusable } from '@/shared/utils/focusable'

// Containers whose trap is active; only the last one handles Tab.
const traps: HTMLElement[] = []

/** Unused so far: keeps the Tab key inside a container, and gives focus back when it ends. */
export function useFocusTrap(containerRef: RefObject<HTMLElement | null>, active = true): void {
  useEffect(() => {
    const container = containerRef.current
    if (!active || !container) return
    const before = document.activeElement
    traps.push(container)
    const focus = (element: HTMLElement | undefined) => (element ?? container).focus({ preventScroll: true })
    // The container itself can only take focus with a tabindex.
    if (!container.hasAttribute('tabindex')) container.tabIndex = -1
    focus(findFocusable(container)[0])

    const keepInside = (event: KeyboardEvent) => {
      if (event.key !== 'Tab' || traps.at(-1) !== container) return
      const elements = findFocusable(container)
      const first = elements[0]
      const last = elements.at(-1)
      const current = document.activeElement
      const outside = !container.contains(current) || current === container
      const target = event.shiftKey
        ? (outside || current === first) && last
        : (outside || current === last) && first
      if (!target && elements.length) return
      event.preventDefault()
      focus(target || undefined)
    }
    container.addEventListener('keydown', keepInside, true)

    return () => {
      container.removeEventListener('keydown', keepInside, true)
      const wasLast = traps.at(-1) === container
      traps.splice(traps.lastIndexOf(container), 1)
      if (wasLast && before instanceof HTMLElement && before.isConnected)
        before.focus({ preventScroll: true })
    }
  }, [containerRef, active])
}
