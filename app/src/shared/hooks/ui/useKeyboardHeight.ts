import { useSyncExternalStore } from 'react'

/**
 * The height as last measured: asking the window lays out the whole page, which is too much for each time
 * something is drawn.
 */
let covered = 0

function measure(): void {
  const viewport = window.visualViewport
  // A page that somebody has zoomed into shows less too, but has no keyboard.
  const isZoomed = !viewport || viewport.scale > 1
  covered = isZoomed ? 0 : Math.round(window.innerHeight - viewport.height - viewport.offsetTop)
}

function subscribe(listener: () => void): () => void {
  const viewport = window.visualViewport
  const handleChange = () => {
    measure()
    listener()
  }
  measure()
  viewport?.addEventListener('resize', handleChange)
  viewport?.addEventListener('scroll', handleChange)
  return () => {
    viewport?.removeEventListener('resize', handleChange)
    viewport?.removeEventListener('scroll', handleChange)
  }
}

/** How many pixels of the page the on-screen keyboard covers. Up to `threshold` it is a browser's own bar: 0. */
export function useKeyboardHeight(threshold = 120): number {
  const height = useSyncExternalStore(subscribe, () => covered)
  return height > threshold ? height : 0
}
