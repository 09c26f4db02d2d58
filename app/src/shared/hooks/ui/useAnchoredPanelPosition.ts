import { type RefObject, useEffectEvent, useLayoutEffect, useState } from 'react'
import { computePanelPosition, type PanelPlacement, visibleHeight } from '@/shared/utils/anchoredPanel'

export { computePanelPosition }

interface AnchoredPanelOptions {
  isOpen: boolean
  triggerRef: RefObject<HTMLElement | null>
  panelRef: RefObject<HTMLElement | null>
  /** Measures again when one of these changes, such as the number of suggestions. */
  deps?: readonly unknown[]
  gap?: number
  margin?: number
  /** Follows the trigger while the page or a part of it scrolls. */
  trackAnchor?: boolean
}

export interface AnchoredPanelPosition extends PanelPlacement {
  anchorRect: DOMRect
}

/** Where a panel has to stand beside its trigger; nothing while it is closed. */
export function useAnchoredPanelPosition({
  isOpen,
  triggerRef,
  panelRef,
  deps = [],
  gap,
  margin,
  trackAnchor = false,
}: AnchoredPanelOptions): AnchoredPanelPosition | null {
  const [position, setPosition] = useState<AnchoredPanelPosition | null>(null)

  const measure = useEffectEvent(() => {
    const anchorRect = triggerRef.current?.getBoundingClientRect()
    if (!anchorRect) return
    // With the keyboard open, phones push the upper part of a page out of sight.
    const hidden = window.visualViewport?.offsetTop ?? 0
    const visible = { top: anchorRect.top - hidden, bottom: anchorRect.bottom - hidden }
    const viewportHeight = visibleHeight() - hidden
    // What fits neither above nor below would cover the field: such a panel scrolls.
    const room = Math.max(visible.top, viewportHeight - visible.bottom) - (gap ?? 4) - (margin ?? 8)
    panelRef.current?.style.setProperty('--available-height', `${Math.max(0, Math.floor(room))}px`)
    const panelHeight = panelRef.current?.offsetHeight ?? 0
    const place = computePanelPosition({ anchorRect: visible, panelHeight, viewportHeight, gap, margin })
    setPosition({ ...place, top: place.top + hidden, anchorRect })
  })

  useLayoutEffect(() => {
    if (!isOpen) return
    const handleChange = () => measure()
    measure()
    // In the next frame the panel is there and has its real height.
    let frame = requestAnimationFrame(handleChange)
    // The on-screen keyboard moves some triggers too, which takes until the next frame.
    const handleKeyboard = () => {
      cancelAnimationFrame(frame)
      frame = requestAnimationFrame(handleChange)
    }
    // A dialog still slides in while its first field has the focus already.
    const handleSlide = ({ propertyName }: TransitionEvent) => {
      if (propertyName === 'translate') measure()
    }
    if (trackAnchor) {
      window.addEventListener('scroll', handleChange, true)
      window.addEventListener('resize', handleChange)
      window.addEventListener('transitionend', handleSlide)
      window.visualViewport?.addEventListener('resize', handleKeyboard)
      window.visualViewport?.addEventListener('scroll', handleKeyboard)
    }
    return () => {
      cancelAnimationFrame(frame)
      window.removeEventListener('scroll', handleChange, true)
      window.removeEventListener('resize', handleChange)
      window.removeEventListener('transitionend', handleSlide)
      window.visualViewport?.removeEventListener('resize', handleKeyboard)
      window.visualViewport?.removeEventListener('scroll', handleKeyboard)
    }
  }, [isOpen, trackAnchor, ...deps])

  // What is typed may change the form around its field, and so move it.
  useLayoutEffect(() => {
    if (!isOpen || !position) return
    if (triggerRef.current?.getBoundingClientRect().top !== position.anchorRect.top) measure()
  })

  return isOpen ? position : null
}
