import { useAppState } from '@/core/state'
import { GroupHeader } from '@/shared/components'
import { toggled, useGearList, useGearListView } from '../../../hooks/gear-list/gearListView'
import { findCategory } from '../../../hooks/gear-list/useGearGroups'

export function CategoryHeader({ categoryId }: { categoryId: string }) {
  const { projectId, view } = useGearList()
  const name = useAppState((state) => findCategory(state, projectId, categoryId)?.name)
  const count = useAppState((state) => findCategory(state, projectId, categoryId)?.items.length)
  const isFolded = useGearListView(({ folded }) => folded.has(categoryId))
  return (
    <GroupHeader
      name={name}
      count={count}
      isOpen={!isFolded}
      onToggle={(open) => view.setState(({ folded }) => ({ folded: toggled(folded, categoryId, !open) }))}
    />
  )
}
