import { type RefObject, useEffect } from 'react'
import { sectionOf } from '@/data/projects'
import type { GroupedListHandle } from '@/shared/components/GroupedList'
import { setDiffFilter } from '@/shared/hooks/projects/useDiffFilter'
import type { GearGroup } from './gearGroups'
import { toggled, useGearList, useGearListView } from './gearListView'

/** How long a row stays tinted after somebody was led to it. */
const highlightTime = 3000

/** Opens the part of the list in which a wanted row stands, and brings it into view. */
export function useJumps(groups: readonly GearGroup[], list: RefObject<GroupedListHandle | null>): void {
  const { holder, view } = useGearList()
  const wantedId = useGearListView((state) => state.wantedItemId)

  useEffect(() => {
    if (!wantedId) return
    const project = holder.find()
    const holds = ({ id, items }: { id: string; items: readonly { id: string }[] }) =>
      id === wantedId || items.some((item) => item.id === wantedId)
    const permanent = project?.categories.find(holds)
    const category = permanent ?? project?.temporaryGear.find(holds)
    if (!category) {
      view.setState({ wantedItemId: null })
      return
    }
    setDiffFilter(holder.id, 'all')
    view.setState(({ folded }) => ({
      query: '',
      isReordering: false,
      folded: toggled(folded, category.packageCardId ?? category.id, false),
      ...(permanent
        ? { viewMode: 'permanent' as const, section: sectionOf(permanent) }
        : { viewMode: 'temporary' as const }),
    }))
  }, [wantedId, holder, view])

  // Jumps once the list shows the wanted part.
  useEffect(() => {
    if (!wantedId) return
    const group = groups.find(
      ({ categoryIds, rows }) =>
        categoryIds.includes(wantedId) ||
        rows.some((line) => line.id === wantedId || (line.kind === 'set' && line.itemIds.includes(wantedId))),
    )
    const line =
      group?.rows.find(
        (row) => row.id === wantedId || (row.kind === 'set' && row.itemIds.includes(wantedId)),
      ) ?? group?.rows[0]
    if (!line) return
    list.current?.focusRow(line.id)
    view.setState(({ folded }) => ({
      wantedItemId: null,
      highlightedItemId: wantedId,
      // A gear set may be folded by itself.
      folded: toggled(folded, line.id, false),
    }))
    setTimeout(
      () =>
        view.setState(({ highlightedItemId }) =>
          highlightedItemId === wantedId ? { highlightedItemId: null } : {},
        ),
      highlightTime,
    )
  }, [wantedId, groups, list, view])
}
