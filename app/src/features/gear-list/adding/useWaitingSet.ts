import { useCallback } from 'react'
import { useSearchParams } from 'react-router'

/** A set that a phone's own camera has read: the address names it until it was added or given up. */
export function useWaitingSet() {
  const [search, setSearch] = useSearchParams()
  const forget = useCallback(
    () =>
      setSearch(
        (before) => {
          before.delete('set')
          return before
        },
        { replace: true },
      ),
    [setSearch],
  )
  return { id: search.get('set'), forget }
}
