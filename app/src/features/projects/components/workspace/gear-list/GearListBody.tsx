/*
 * Draws the gear groups as one list, with a header for each category, its rows and, where needed,
 * a row for adding. The groups come from a hook and also feed the row events and the jumps, so all
 * three work on the same order. Selection and the category being added to are read from the view
 * store.
 */
import { memo, useMemo, useRef } from 'react'
import { useAppState } from '@/core/state'
import { useTranslation } from '@/i18n'
import { GroupedList, type GroupedListHandle } from '@/shared/components/GroupedList'
import type { GearLine } from '../../../hooks/gear-list/gearGroups'
import { useGearList, useGearListView } from '../../../hooks/gear-list/gearListView'
import { findCategory, useGearGroups } from '../../../hooks/gear-list/useGearGroups'
import { useJumps } from '../../../hooks/gear-list/useJumps'
import { useRowEvents } from '../../../hooks/gear-list/useRowEvents'
import { GearRow } from '../../category-item/GearRow'
import { RowMenu } from '../../category-item/RowMenu'
import { AddRow } from './AddRow'
import { CategoryHeader } from './CategoryHeader'

/**
 * Kept outside the component so that the list gets the same function on each render. Lines of
 * another kind than an item render nothing.
 */
const renderRow = (line: GearLine) =>
  line.kind === 'item' ? <GearRow itemId={line.id} categoryId={line.categoryId} /> : null

export const GearListBody = memo(function GearListBody() {
  const { t } = useTranslation()
  const groups = useGearGroups()
  const selected = useGearListView((view) => view.selected)
  const addingTo = useGearListView((view) => view.addingTo)
  const events = useRowEvents(groups)
  const list = useRef<GroupedListHandle>(null)
  // The jumps steer the list through its handle, so this ref must be the one given to GroupedList.
  useJumps(groups, list)
  // Selection is left out of the dependencies: selecting a row does not build the headers and
  // footers again.
  const shown = useMemo(
    () =>
      groups.map(({ id, rows }) => ({
        id,
        rows,
        header: <CategoryHeader categoryId={id} />,
        // An empty group is just its row for adding.
        footer: (addingTo === id || !rows.length) && <GroupFooter categoryId={id} />,
      })),
    [groups, addingTo],
  )
  return (
    <div className="ui-card list" {...events}>
      <GroupedList
        ref={list}
        label={t('gearList.title', 'Gear List')}
        groups={shown}
        renderRow={renderRow}
        selectedIds={selected}
      />
      <RowMenu />
    </div>
  )
})

/**
 * Reads the name itself, so a renamed category reaches its row for adding even when the memoised
 * groups stay as they are.
 */
function GroupFooter({ categoryId }: { categoryId: string }) {
  const { projectId } = useGearList()
  const name = useAppState((state) => findCategory(state, projectId, categoryId)?.name)
  return <AddRow categoryId={categoryId} categoryName={name ?? ''} />
}
