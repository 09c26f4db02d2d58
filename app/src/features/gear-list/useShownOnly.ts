import { useEffect, useEffectEvent, useLayoutEffect } from 'react'
import { setDiffFilter, useDiffFilter } from '@/shared/hooks/projects/useDiffFilter'
import type { GearGroup } from './gearGroups'
import { useGearList, useGearListView } from './gearListView'
import { itemIdsOf } from './rows/useRowEvents'

/** Whether only one kind of change is shown. What has left such a list isn't selected any more; adding ends it. */
export function useShownOnly(groups: readonly GearGroup[]): boolean {
  const { holder, view } = useGearList()
  const isFiltered = useDiffFilter(holder.id) !== 'all'
  const isAdding = useGearListView(({ addingTo }) => addingTo !== null)
  const selected = useGearListView((state) => state.selected)

  useLayoutEffect(() => {
    if (!isFiltered || !selected.size) return
    const shown = new Set(itemIdsOf(groups))
    const left = [...selected].filter((id) => shown.has(id))
    if (left.length < selected.size) view.setState({ selected: new Set(left) })
  }, [isFiltered, selected, groups, view])

  // The row for adding stays open after an item, and says nothing of what comes next.
  useEffect(() => {
    if (isFiltered) view.setState({ addingTo: null })
  }, [isFiltered, view])
  const showAll = useEffectEvent(() => isFiltered && setDiffFilter(holder.id, 'all'))
  useEffect(() => {
    if (isAdding) showAll()
  }, [isAdding])
  return isFiltered
}
