/*
 * Gathers what a set's line needs from three places: its items from the holder, the set itself
 * from the app state, and folding and view mode from the list's view. All of it goes into one
 * `header` object, which serves the card and the group of rows alike.
 */
import { useMemo } from 'react'
import { useAppState } from '@/core/state'
import type { GearLine } from '@/data/projects'
import { useTranslation } from '@/i18n'
import { useGearTitle } from '@/shared/hooks/device/useGearTitle'
import { findCategory } from '../findRows'
import { toggled, useGearList, useGearListView, useHolder } from '../gearListView'
import { GearRow } from './GearRow'
import { GearSetCard } from './GearSetCard'
import { SetItemGroup } from './SetItemGroup'

type SetLine = Extract<GearLine, { kind: 'set' }>

/** One gear set of the user in the list: rows of their own, or a card in the temporary gear. */
export function GearSetLine({ line }: { line: SetLine }) {
  const { t } = useTranslation()
  const { view, actions } = useGearList()
  const titleOf = useGearTitle()
  const items = useHolder((project) => findCategory(project, line.categoryId)?.items)
  const gearSet = useAppState(({ gearSets }) => gearSets.find(({ id }) => id === line.setId))
  const isCollapsed = useGearListView(({ folded }) => folded.has(line.id))
  const isTemporary = useGearListView(({ viewMode }) => viewMode === 'temporary')
  // Rows keep the category's order, not that of `itemIds`, and ids without an item drop out. The
  // name comes from the first row, so it outlasts the set itself.
  const group = useMemo(() => {
    const rows = items?.filter(({ id }) => line.itemIds.includes(id)) ?? []
    return { setName: rows[0]?._gearSetName || t('items.edit.gearSet', 'Gear set'), items: rows }
  }, [items, line, t])
  const header = {
    group,
    isCollapsed,
    isLegacy: !gearSet,
    onToggle: () => view.setState(({ folded }) => ({ folded: toggled(folded, line.id) })),
    // Only notes in the view which set is meant; no row changes here.
    onUngroup: () => view.setState({ ungrouping: { categoryId: line.categoryId, setId: line.setId } }),
    // The handler exists for a missing set too, hence the test.
    onSyncSet: () => gearSet && actions.syncGearSet(line.categoryId, gearSet, titleOf),
    t,
  }
  if (isTemporary) return <GearSetCard {...header} />
  return (
    <SetItemGroup
      {...header}
      renderItemRow={({ id }) => <SetRow key={id} itemId={id} categoryId={line.categoryId} />}
    />
  )
}

/** A row inside a set: the list around it knows only the set as a whole. */
function SetRow({ itemId, categoryId }: { itemId: string; categoryId: string }) {
  // Selects a boolean per row, so selecting one leaves the others as they are.
  const isSelected = useGearListView(({ selected }) => selected.has(itemId))
  return (
    <li tabIndex={-1} data-row-id={itemId} data-selected={isSelected || undefined}>
      <GearRow itemId={itemId} categoryId={categoryId} />
    </li>
  )
}
