import { useSyncExternalStore } from 'react'

function subscribe(listener: () => void): () => void {
  const viewport = window.visualViewport
  viewport?.addEventListener('resize', listener)
  viewport?.addEventListener('scroll', listener)
  return () => {
    viewport?.removeEventListener('resize', listener)
    viewport?.removeEventListener('scroll', listener)
  }
}

function coveredHeight(): number {
  const viewport = window.visualViewport
  // A page that somebody has zoomed into shows less too, but has no keyboard.
  if (!viewport || viewport.scale > 1) return 0
  return Math.round(window.innerHeight - viewport.height - viewport.offsetTop)
}

/** How many pixels of the page the on-screen keyboard covers. Up to `threshold` it is a browser's own bar: 0. */
export function useKeyboardHeight(threshold = 120): number {
  const covered = useSyncExternalStore(subscribe, coveredHeight)
  return covered > threshold ? covered : 0
}
