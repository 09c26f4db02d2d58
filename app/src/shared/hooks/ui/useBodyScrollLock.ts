import { useEffect } from 'react'

let locks = 0
let overflowBefore = ''

/** Unused so far: keeps the page from scrolling while active; with several users until the last one ends. */
export function useBodyScrollLock(active: boolean): void {
  useEffect(() => {
    if (!active) return
    const { style } = document.body
    if (locks === 0) {
      overflowBefore = style.overflow
      style.overflow = 'hidden'
    }
    locks += 1
    return () => {
      locks = Math.max(0, locks - 1)
      if (locks === 0) style.overflow = overflowBefore
    }
  }, [active])
}
