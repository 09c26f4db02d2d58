import { useCallback, useRef, useState } from 'react'

const nothing: ReadonlySet<string> = new Set()

/** Which devices are selected. Shift takes all from the last plain click to this one. */
export function useDeviceSelection() {
  const [selectedIdSet, setSelected] = useState(nothing)
  const visibleOrder = useRef<readonly string[]>([])
  const anchor = useRef<string | null>(null)

  const selectAll = useCallback((ids: readonly string[]) => {
    anchor.current = null
    setSelected(ids.length ? new Set(ids) : nothing)
  }, [])
  const toggleSelection = useCallback((id: string, { shiftKey = false }: { shiftKey?: boolean } = {}) => {
    const places = [anchor.current, id].map((other) => visibleOrder.current.indexOf(other ?? ''))
    const isRange = shiftKey && anchor.current !== id && places.every((place) => place >= 0)
    if (!isRange) anchor.current = id
    const range = isRange ? visibleOrder.current.slice(Math.min(...places), Math.max(...places) + 1) : []
    setSelected((before) => {
      const next = new Set([...before, ...range])
      if (!isRange && !next.delete(id)) next.add(id)
      return next
    })
  }, [])
  const setVisibleOrder = useCallback((ids: readonly string[]) => {
    visibleOrder.current = ids
  }, [])

  return {
    selectedIds: [...selectedIdSet],
    selectedIdSet,
    selectAll,
    clearSelection: useCallback(() => selectAll([]), [selectAll]),
    toggleSelection,
    setVisibleOrder,
  }
}
