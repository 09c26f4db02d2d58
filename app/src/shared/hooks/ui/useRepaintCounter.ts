import { useEffect, useReducer } from 'react'

const mostRepaints = 65_536

/** Changes, once a frame at most, when something scrolls or gets another size: what is placed by hand has to move. */
export function useRepaintCounter(container: HTMLElement | null): number {
  const [count, repaint] = useReducer((before: number) => (before + 1) % mostRepaints, 0)
  useEffect(() => {
    if (!container) return
    let frame = 0
    const plan = () => {
      frame ||= requestAnimationFrame(() => {
        frame = 0
        repaint()
      })
    }
    const observer = new ResizeObserver(plan)
    observer.observe(container)
    // Capturing at the window hears whatever scrolls: the page, the container, and all within it.
    window.addEventListener('scroll', plan, { passive: true, capture: true })
    window.addEventListener('resize', plan)
    return () => {
      observer.disconnect()
      window.removeEventListener('scroll', plan, { capture: true })
      window.removeEventListener('resize', plan)
      cancelAnimationFrame(frame)
    }
  }, [container])
  return count
}
