/*
 * Lets React read the browser's live query list as an external store.
 */
import { useCallback, useMemo, useSyncExternalStore } from 'react'

/** Whether a media query such as "(min-width: 1024px)" holds. */
export function useMediaQuery(query: string): boolean {
  // Kept per query, so that `subscribe` stays the same function and React doesn't subscribe again
  // at each render.
  const list = useMemo(() => window.matchMedia(query), [query])
  const subscribe = useCallback(
    (listener: () => void) => {
      list.addEventListener('change', listener)
      return () => list.removeEventListener('change', listener)
    },
    [list],
  )
  return useSyncExternalStore(
    subscribe,
    useCallback(() => list.matches, [list]),
  )
}
