import { type RefObject, useEffect, useState } from 'react'

const waiting = new Map<Element, () => void>()
/** One observer serves all elements: a long page has thousands of them. */
let observer: IntersectionObserver | undefined

function watch(element: Element, onNear: () => void) {
  observer ??= new IntersectionObserver(
    (entries) => {
      for (const { isIntersecting, target } of entries) {
        if (isIntersecting) waiting.get(target)?.()
      }
    },
    { rootMargin: '600px' },
  )
  waiting.set(element, onNear)
  observer.observe(element)
  return () => {
    waiting.delete(element)
    observer?.unobserve(element)
  }
}

/** Whether an element has come near the window: what it shows can wait until then, and stays. */
export function useIsNear(element: RefObject<Element | null>): boolean {
  const [isNear, setIsNear] = useState(typeof IntersectionObserver === 'undefined')
  useEffect(() => {
    if (!isNear && element.current) return watch(element.current, () => setIsNear(true))
  }, [isNear, element])
  return isNear
}
