import { useEffect } from 'react'
import { useLocation } from 'react-router'

const moves = ['wheel', 'touchstart', 'pointerdown', 'keydown']
const loadingTime = 5000

/** Shows the section that the address names, also while those above it still load and grow. Whoever moves is free. */
export function useNamedSection(): void {
  const { hash, key } = useLocation()
  // biome-ignore lint/correctness/useExhaustiveDependencies: following the same link again leads there again
  useEffect(() => {
    const start = hash && document.getElementById(hash.slice(1))
    if (!start) return
    const sizes = new ResizeObserver(() => start.scrollIntoView())
    if (start.parentElement) sizes.observe(start.parentElement)
    const stop = () => {
      sizes.disconnect()
      clearTimeout(timer)
      for (const move of moves) removeEventListener(move, stop)
    }
    const timer = setTimeout(stop, loadingTime)
    for (const move of moves) addEventListener(move, stop, { passive: true })
    return stop
  }, [hash, key])
}
