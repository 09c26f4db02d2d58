import { type RefObject, useEffect } from 'react'

/** Gives a fixed layer the height of the on-screen keyboard as `--keyboard-height`, where it covers the page. */
export function useKeyboardInset(layer: RefObject<HTMLElement | null>, active: boolean): void {
  useEffect(() => {
    const viewport = window.visualViewport
    if (!active || !viewport) return
    const update = () => {
      // A zoomed page has a smaller viewport too, but no keyboard.
      const covered = viewport.scale === 1 ? window.innerHeight - viewport.height - viewport.offsetTop : 0
      layer.current?.style.setProperty('--keyboard-height', `${Math.max(0, Math.round(covered))}px`)
    }
    update()
    viewport.addEventListener('resize', update)
    viewport.addEventListener('scroll', update)
    return () => {
      viewport.removeEventListener('resize', update)
      viewport.removeEventListener('scroll', update)
    }
  }, [layer, active])
}
