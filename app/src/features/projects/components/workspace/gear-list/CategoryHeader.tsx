/*
 * Heads one category of the gear list with its name, item count, fold switch and a button for
 * adding. Name and count come from the app state, while folding and the category being added to
 * live in the view store of the list. Both the switch and the button write to that store.
 */
import { Plus } from 'lucide-react'
import { useAppState } from '@/core/state'
import { useTranslation } from '@/i18n'
import { GroupHeader, IconButton } from '@/shared/components'
import { toggled, useGearList, useGearListView } from '../../../hooks/gear-list/gearListView'
import { findCategory } from '../../../hooks/gear-list/useGearGroups'

export function CategoryHeader({ categoryId }: { categoryId: string }) {
  const { t } = useTranslation()
  const { projectId, view } = useGearList()
  // Name and count are selected apart, as plain values, so that other edits to the category leave
  // both results equal.
  const name = useAppState((state) => findCategory(state, projectId, categoryId)?.name)
  const count = useAppState((state) => findCategory(state, projectId, categoryId)?.items.length)
  const isFolded = useGearListView(({ folded }) => folded.has(categoryId))
  // At most one category is active, as the store holds a single id. Adding also unfolds the
  // category, or its row for adding would stay hidden.
  const isActive = useGearListView(({ addingTo }) => addingTo === categoryId)
  return (
    <GroupHeader
      name={name}
      count={count}
      className={isActive ? 'is-active' : undefined}
      isOpen={!isFolded}
      onToggle={(open) => view.setState(({ folded }) => ({ folded: toggled(folded, categoryId, !open) }))}
      actions={
        <>
          <IconButton
            className="desk"
            size="sm"
            icon={Plus}
            label={t('gearList.addItem', 'Add item')}
            onClick={() =>
              view.setState(({ folded }) => ({
                addingTo: categoryId,
                folded: toggled(folded, categoryId, false),
              }))
            }
          />
        </>
      }
    />
  )
}
