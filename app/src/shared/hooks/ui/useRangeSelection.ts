import { type MouseEvent, useCallback, useMemo, useRef, useState } from 'react'
import { isEditableTarget } from '@/shared/utils/isEditableTarget'

const nothing: ReadonlySet<string> = new Set()
const empty = { selected: nothing, before: nothing, anchor: null as string | null }

/** Which entries of a list are selected. Shift takes all from the last plain press to this one. */
export function useRangeSelection() {
  // `before` is what was selected when the range began: a shorter range gives back what the longer one took.
  const [{ selected }, setState] = useState(empty)
  const visibleOrder = useRef<readonly { id: string }[]>([])

  const selectAll = useCallback((ids: readonly string[]) => {
    const all = ids.length ? new Set(ids) : nothing
    setState({ selected: all, before: all, anchor: null })
  }, [])
  const toggleSelection = useCallback((id: string, { shiftKey = false }: { shiftKey?: boolean } = {}) => {
    const order = visibleOrder.current
    setState((state) => {
      const places = [state.anchor, id].map((other) => order.findIndex((entry) => entry.id === other))
      if (shiftKey && places.every((place) => place >= 0)) {
        const range = order.slice(Math.min(...places), Math.max(...places) + 1).map((entry) => entry.id)
        return { ...state, selected: new Set([...state.before, ...range]) }
      }
      const next = new Set(state.selected)
      if (!next.delete(id)) next.add(id)
      return { selected: next, before: next, anchor: id }
    })
  }, [])

  return {
    selectedIds: useMemo(() => [...selected], [selected]),
    selectedIdSet: selected,
    selectAll,
    clearSelection: useCallback(() => selectAll([]), [selectAll]),
    toggleSelection,
    setVisibleOrder: useCallback((entries: readonly { id: string }[]) => {
      visibleOrder.current = entries
    }, []),
  }
}

/** Keeps texts unmarked, as `onMouseDown` of a list: with Shift the browser would mark them up to the pressed row. */
export const keepTextUnmarked = (event: MouseEvent) => {
  if (event.shiftKey && !isEditableTarget(event)) event.preventDefault()
}
