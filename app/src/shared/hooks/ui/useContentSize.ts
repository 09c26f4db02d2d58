/*
 * Measures an element in a layout effect, so the numbers are in state before the browser paints.
 * The observer and the window's resize event both lead back to the same measurement.
 */
import { type RefObject, useLayoutEffect, useState } from 'react'

interface Size {
  width: number
  height: number
}

const noSize: Size = Object.freeze({ width: 0, height: 0 })

/** How large an element is with all that it holds, also where that reaches beyond its edge. */
export function useContentSize(
  target: HTMLElement | RefObject<HTMLElement | null> | null,
  { enabled = true } = {},
): Size {
  const [size, setSize] = useState(noSize)
  useLayoutEffect(() => {
    const element = target && 'current' in target ? target.current : target
    if (!enabled || !element) return
    const measure = () => {
      const width = Math.max(element.scrollWidth, element.clientWidth)
      const height = Math.max(element.scrollHeight, element.clientHeight)
      // Handing back the old object lets React skip the render when neither number has changed.
      setSize((before) => (before.width === width && before.height === height ? before : { width, height }))
    }
    measure()
    const observer = new ResizeObserver(measure)
    // Children are watched too, since content can grow while the element's own box stays the same.
    for (const part of [element, ...element.children]) observer.observe(part)
    window.addEventListener('resize', measure)
    return () => {
      observer.disconnect()
      window.removeEventListener('resize', measure)
    }
  }, [target, enabled])
  return enabled ? size : noSize
}
