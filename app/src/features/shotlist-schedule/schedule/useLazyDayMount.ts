/*
 * Tells a day when to render its content, by watching the element that gets containerRefCallback.
 * Once hasMounted is true it stays so, and no new observer is made.
 */
import { useCallback, useRef, useState } from 'react'

/** A day fills itself once it comes near the window, and stays filled. */
export function useLazyDayMount(isMountedAtFirst = false) {
  // Where the browser has no IntersectionObserver, the content is there from the start.
  const [hasMounted, setHasMounted] = useState(
    isMountedAtFirst || typeof IntersectionObserver === 'undefined',
  )
  const observer = useRef<IntersectionObserver | null>(null)
  const containerRefCallback = useCallback(
    (element: Element | null) => {
      // React calls this again with null or a new element, so the previous observer has to go
      // first.
      observer.current?.disconnect()
      if (!element || hasMounted) return
      observer.current = new IntersectionObserver(
        (entries) => entries.some(({ isIntersecting }) => isIntersecting) && setHasMounted(true),
        { root: element.parentElement, rootMargin: '500px' },
      )
      observer.current.observe(element)
    },
    [hasMounted],
  )
  return { hasMounted, containerRefCallback }
}
