/*
 * Draws the bar above a group of rows, with its name, count, booked days, badges and actions.
 * Project data and view state come in through selectors; changes go out through actions, the
 * category menu and view.setState. A group may span several categories: the first id decides the
 * name, the menu and where items are added, while the total, the comments and the reordering take
 * in all of them. Reordering swaps the usual actions for those that move the group.
 */
import { toDay } from '@common/wallTime'
import { ArrowDown, ArrowUp, GripVertical, Plus } from 'lucide-react'
import { type KeyboardEvent, memo, useContext } from 'react'
import { usePlannerPreferences } from '@/core/state'
import {
  bookedDays,
  categoryDisplayName,
  findSchedulePeriodForDate,
  listShootingDays,
  setupDisplayName,
} from '@/data/projects'
import { useTranslation } from '@/i18n'
import { Badge, GroupHeader, IconButton, Menu } from '@/shared/components'
import { ActionsOnFirstPress } from '@/shared/components/OnFirstPress'
import { describePeriod, periodOf } from '@/shared/components/projects/bookingPeriod'
import { AddDevicesButton } from '../adding/AddDevicesButton'
import { ScanToAddButton } from '../adding/ScanToAddButton'
import { findCategory } from '../findRows'
import type { GearGroup } from '../gearGroups'
import { startAdding, toggled, useGearList, useGearListView, useHolder } from '../gearListView'
import { CommentCount } from '../rows/CommentCount'
import { CommentCountsContext } from '../rows/commentCounts'
import { itemIdsOf } from '../rows/useRowEvents'
import { useCategoryMenu } from './useCategoryMenu'
import './CategoryHeader.css'

/** Removed rows count where only they are shown. */
const countOf = (group: GearGroup) => itemIdsOf([group]).length || group.rows.length

/** Heads a category, or a dated card of the temporary gear. Each result of a search may bring one: it is light. */
export const CategoryHeader = memo(function CategoryHeader({ group }: { group: GearGroup }) {
  const { t } = useTranslation()
  const { holder, view, actions } = useGearList()
  // The empty string keeps the id a string for the hooks below when a group has no categories.
  const [firstId = ''] = group.categoryIds
  const category = useHolder((project) => findCategory(project, firstId))
  // Adds up the items of the group's categories, where one that isn't found counts as 0: 4 and 3
  // items give 7.
  const total = useHolder((project) =>
    group.categoryIds.reduce((sum, id) => sum + (findCategory(project, id)?.items.length ?? 0), 0),
  )
  const isSearching = useGearListView(({ query }) => query.trim() !== '')
  // A part counts only its own rows. During a search the items left in the group count, but 0
  // falls through to the total: of 12 items with 3 left it says 3, with none left 12.
  const count = group.isPart ? countOf(group) : (isSearching && itemIdsOf([group]).length) || total
  const { showItemCounts } = usePlannerPreferences()
  const isFolded = useGearListView(({ folded }) => folded.has(group.id))
  const isActive = useGearListView(
    ({ addingTo }) => addingTo !== null && group.categoryIds.includes(addingTo),
  )
  const isReordering = useGearListView((state) => state.isReordering)
  const menu = useCategoryMenu(category, group)
  const counts = useContext(CommentCountsContext)
  const comments = group.categoryIds.reduce((sum, id) => sum + (counts.get(id) ?? 0), 0)
  const setupName = useHolder((project) => project && category && setupDisplayName(project, category))
  /** The shoot has moved away from its days: on call sheets nobody would miss it. */
  const hasNoDay = useHolder((project) => {
    // Outside the temporary gear the list stays empty, which makes the whole answer false.
    const booked = group.isTemporary && category ? bookedDays(category) : []
    const isPlanned = (day: number) => !!findSchedulePeriodForDate(project, toDay(day))
    // Warns only if the project has shooting days and the card has booked ones. A single booked
    // day within a schedule period is enough to prevent it: booked from the 3rd to the 5th, with
    // only the 5th in the schedule, the card gets no warning.
    return !!project && listShootingDays(project).length > 0 && booked.length > 0 && !booked.some(isPlanned)
  })
  // The early returns stand below all hooks, whose order must not change between renders. This one
  // comes before the check for a category, which would otherwise hide a group that has only its
  // former name left.
  if (group.formerName !== undefined)
    return <GroupHeader name={categoryDisplayName(t, group.formerName)} count={group.rows.length} isOpen />
  if (!category) return null
  // The first one with text wins. It has to be || and not ??, because a group that is no card
  // yields false here, which ?? would keep as the name.
  const name =
    (group.isCard && category.packageCardLabel) || setupName || categoryDisplayName(t, category.name)
  const isTemporary = group.isTemporary

  // Hears keys from whatever has the focus inside the header, as they bubble up to the wrapper.
  const handleKey = (event: KeyboardEvent) => {
    if (event.key !== 'F2') return
    event.preventDefault()
    menu.rename()
  }
  // For groups that are no part, outside of reordering. A card goes without adding and scanning
  // and keeps just the menu.
  const actionsOfList = (
    <>
      {!group.isCard && (
        <>
          <button
            data-edits
            type="button"
            className="ui-button quiet icon sm desk"
            data-tour="gear-plus"
            aria-label={t('gearList.addItem', 'Add item')}
            title={t('gearList.addItem', 'Add item')}
            onClick={() => startAdding(view, firstId, group.id)}
          >
            <Plus />
          </button>
          {/* Phones have room for one icon; the menu has scanning too. */}
          <span className="desk">
            <ScanToAddButton
              categoryId={firstId}
              onScanRequested={(categoryId) => view.setState({ scanningFor: categoryId })}
              t={t}
            />
          </span>
        </>
      )}
      <ActionsOnFirstPress label={t('gearList.rowMenu', 'Actions for {name}', { name })}>
        {(trigger) => <Menu defaultOpen items={menu.items} trigger={trigger} />}
      </ActionsOnFirstPress>
    </>
  )
  // A step takes the group's categories along together, -1 for up and 1 for down.
  const actionsOfOrder = (
    <>
      <IconButton
        size="sm"
        icon={ArrowUp}
        label={t('provider.moveUp', 'Move up')}
        onClick={() => actions.stepCategories(group.categoryIds, -1)}
      />
      <IconButton
        size="sm"
        icon={ArrowDown}
        label={t('provider.moveDown', 'Move down')}
        onClick={() => actions.stepCategories(group.categoryIds, 1)}
      />
      <span className="group-grip" data-drag-group={group.id} aria-hidden="true">
        <GripVertical />
      </span>
    </>
  )
  // A part is always open and can't be folded. Other groups look folded during reordering, but the
  // folded set isn't touched for that, so each one returns to its own state afterwards.
  return (
    // biome-ignore lint/a11y/noStaticElementInteractions: the key belongs to the fold button inside
    <div className="contents" onKeyDown={handleKey}>
      <GroupHeader
        name={<span data-category-id={firstId}>{name}</span>}
        count={showItemCounts ? count : undefined}
        detail={isTemporary && !holder.isTemplate && describePeriod(t, periodOf(category))}
        className={isActive ? 'is-active' : undefined}
        isOpen={group.isPart || (!isFolded && !isReordering)}
        onToggle={
          isReordering || group.isPart
            ? undefined
            : (open) => view.setState(({ folded }) => ({ folded: toggled(folded, group.id, !open) }))
        }
        actions={
          <>
            {isTemporary && (
              <Badge tone="warning" className={hasNoDay ? undefined : 'desk'}>
                {hasNoDay
                  ? t('temporaryItems.noDay', 'On no day of the shoot')
                  : t('temporaryItems.badge', 'TEMP')}
              </Badge>
            )}
            {!isReordering && !group.isPart && !group.isCard && (
              <AddDevicesButton categoryId={firstId} onAddDevices={actions.addDevices} t={t} />
            )}
            {comments > 0 && <CommentCount count={comments} onClick={menu.openComments} />}
            {isReordering ? actionsOfOrder : !group.isPart && actionsOfList}
          </>
        }
      />
      {menu.dialogs}
    </div>
  )
})
