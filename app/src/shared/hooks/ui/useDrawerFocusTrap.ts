/*
 * While a drawer is open in a window of at most 1023 pixels, takes over Tab and Escape for the
 * document and stops the body from scrolling. Focus goes in first; closing or unmounting removes
 * the listener and restores the overflow.
 */
import { type RefObject, useEffect, useEffectEvent } from 'react'

const widestDrawerView = 1023
const focusable =
  'a[href], button:not([disabled]), textarea:not([disabled]), input:not([disabled]), select:not([disabled]), [tabindex]:not([tabindex="-1"])'

/**
 * Asked anew at each Tab, because what is shown or disabled may change while the drawer is open.
 * An element without client rects is not rendered and can't take focus.
 */
const focusableIn = (container: HTMLElement): HTMLElement[] =>
  [...container.querySelectorAll<HTMLElement>(focusable)].filter(
    (element) => element.getAttribute('aria-hidden') !== 'true' && element.getClientRects().length > 0,
  )

/** Keeps the keyboard inside an open drawer, and the page behind it still. */
export function useDrawerFocusTrap(
  containerRef: RefObject<HTMLElement | null>,
  initialFocusRef: RefObject<HTMLElement | null> | null,
  isOpen: boolean,
  onClose: () => void,
): void {
  // A new `onClose` at each render must not run the effect again, which would pull the focus back
  // to the start.
  const close = useEffectEvent(onClose)

  useEffect(() => {
    if (!isOpen || window.innerWidth > widestDrawerView) return
    const focusFirst = () => {
      const container = containerRef.current
      const first = initialFocusRef?.current ?? (container && focusableIn(container)[0])
      first?.focus()
    }
    const keepInside = (event: KeyboardEvent) => {
      const container = containerRef.current
      if (!container) return
      const elements = focusableIn(container)
      const first = elements[0] ?? container
      const last = elements.at(-1) ?? container
      const active = document.activeElement
      const isInside = container.contains(active)
      // Between the ends the browser moves the focus itself. With three buttons, Tab on the third
      // leads to the first, and Shift+Tab on the first to the third; from outside, both lead to
      // the first.
      if (isInside && active !== (event.shiftKey ? first : last)) return
      event.preventDefault()
      ;(event.shiftKey && isInside ? last : first).focus()
    }
    const handleKey = (event: KeyboardEvent) => {
      if (event.key === 'Tab') keepInside(event)
      if (event.key !== 'Escape') return
      event.preventDefault()
      close()
    }

    focusFirst()
    const { overflow } = document.body.style
    document.body.style.overflow = 'hidden'
    document.addEventListener('keydown', handleKey)
    return () => {
      document.removeEventListener('keydown', handleKey)
      document.body.style.overflow = overflow
    }
  }, [containerRef, initialFocusRef, isOpen])
}
