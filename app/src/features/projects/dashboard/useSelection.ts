/*
 * Keeps the chosen ids as a set and derives the selection from it, in the order in which the
 * projects are shown.
 */
import { useCallback, useMemo, useState } from 'react'

const nothing: ReadonlySet<string> = new Set()

/** Which projects are selected. What is no longer shown is not selected either. */
export function useSelection(shownIds: readonly string[]) {
  const [chosen, setChosen] = useState(nothing)
  const selectedIds = useMemo(
    () => (chosen.size ? shownIds.filter((id) => chosen.has(id)) : []),
    [chosen, shownIds],
  )
  const toggle = useCallback((id: string) => {
    setChosen((before) => {
      const next = new Set(before)
      // Set.delete answers false for an id that was not in it, and only then is it added.
      if (!next.delete(id)) next.add(id)
      return next
    })
  }, [])
  const select = useCallback((ids: readonly string[]) => setChosen(ids.length ? new Set(ids) : nothing), [])
  return { selectedIds, toggle, select }
}
