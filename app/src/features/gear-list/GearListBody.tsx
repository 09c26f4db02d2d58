/*
 * Draws the gear list for the current search and view. The deferred query goes through
 * useGearMatches into a memoised list, which turns the matches into groups and hands those same
 * groups to row events, dragging, jumps and the filter check. The selection, the folded ids and
 * the open add row live in the shared view store, and folding writes back to it. Where no group is
 * left, one of three empty states takes the place of the card.
 */
import {
  memo,
  use,
  useDeferredValue,
  useEffect,
  useEffectEvent,
  useLayoutEffect,
  useMemo,
  useRef,
} from 'react'
import { entityIds } from '@/data/collab/fieldGroups/entityIds'
import { categoryDisplayName, type GearLine } from '@/data/projects'
import { useTranslation } from '@/i18n'
import { EmptyState } from '@/shared/components'
import { GroupedList, type GroupedListHandle } from '@/shared/components/GroupedList'
import { ReadOnly } from '@/shared/contexts/readOnly'
import { useRowVisits } from '@/shared/hooks/collab/useRowVisits'
import { setDiffFilter } from '@/shared/hooks/projects/useDiffFilter'
import { useMediaQuery } from '@/shared/hooks/ui/useMediaQuery'
import { eventBus } from '@/shared/services/eventBus'
import { AddRow } from './adding/AddRow'
import { ChangeLine } from './ChangeLine'
import { CategoryHeader } from './categories/CategoryHeader'
import { NewCategory } from './categories/NewCategory'
import { EmptyList } from './EmptyList'
import { FloatingBulkBar } from './FloatingBulkBar'
import { findCategory } from './findRows'
import { useGearList, useGearListView, useHolder } from './gearListView'
import { GearLineView } from './rows/GearLineView'
import { RowMenu } from './rows/RowMenu'
import { focusHeaderOf } from './rows/rowFocus'
import { useRowEvents } from './rows/useRowEvents'
import { type SearchedRows, useGearMatches } from './search/useGearMatches'
import { useDragAndDrop } from './useDragAndDrop'
import { useGearGroups } from './useGearGroups'
import { useJumps } from './useJumps'
import { useShownOnly } from './useShownOnly'
import './GearListBody.css'

/**
 * Both functions stand outside the component so that they stay the same between renders; inline
 * arrows would be new props for GroupedList each time.
 */
const isPlain = (line: GearLine) => line.kind === 'item' && line.isPlain
const renderRow = (line: GearLine) => <GearLineView line={line} />

/**
 * The gear list as the search field leaves it. The field never waits for the list, and a letter that finds the same
 * rows draws nothing again.
 */
export function GearListBody() {
  // Trimming means that a query of spaces counts as empty, and a space typed after a word gives
  // the same string as before.
  const wanted = useDeferredValue(useGearListView((view) => view.query)).trim()
  return <SearchedList {...useGearMatches(wanted)} />
}

/** Scrolls to the best result of a search, and afterwards back to where the page was. */
function useSearchScroll(query: string) {
  // Null means that no search is running. Zero is a real position, the top of the page, so the
  // checks below compare with null.
  const before = useRef<number | null>(null)
  useLayoutEffect(() => {
    // Only the first letter stores a position: with the page at 800, "c" stores 800 and scrolls to
    // 0, and "ca" leaves the 800 alone. Emptying the field scrolls to 800 and resets to null, so
    // that the next search stores its own start. A first render without a query scrolls nowhere.
    if (query) before.current ??= window.scrollY
    if (before.current !== null) window.scrollTo(0, query ? 0 : before.current)
    if (!query) before.current = null
  }, [query])
}

/**
 * The memo compares both props by identity, so a redraw is saved only while the same matches
 * object comes in again.
 */
const SearchedList = memo(function SearchedList({ query, matches }: SearchedRows) {
  const { t } = useTranslation()
  const groups = useGearGroups(matches)
  const selected = useGearListView((view) => view.selected)
  const addingTo = useGearListView((view) => view.addingTo)
  const isReordering = useGearListView((view) => view.isReordering)
  const folded = useGearListView((view) => view.folded)
  // On phones the composer takes the place of the row that adds gear.
  const isPhone = useMediaQuery('(max-width: 767px)')
  // Phone width is tested first: a narrow screen gets rows of 58 whatever its pointer, a wider
  // touch screen 52 and the rest 34.
  const isCoarse = useMediaQuery('(pointer: coarse)')
  const isReadOnly = use(ReadOnly)
  const events = useRowEvents(groups)
  const drag = useDragAndDrop(groups)
  const visits = useRowVisits(entityIds.gearItem)
  const list = useRef<GroupedListHandle>(null)
  useSearchScroll(query)
  useJumps(groups, list)
  const isFiltered = useShownOnly(groups)
  const { view } = useGearList()
  // As an effect event this reads the groups and folded ids of the latest render, so the
  // subscription below can be made once and still fold what is on screen now.
  const foldAll = useEffectEvent((isFolded: boolean) => {
    if (isFolded) focusHeaderOf(document.activeElement) // The focused row is about to go: its header takes the focus.
    // Folding adds to the set, so groups that are not on screen stay folded: with a and b folded
    // and b and c shown, the result is a, b and c. Unfolding empties the set for all of them.
    view.setState({ folded: new Set(isFolded ? [...folded, ...groups.map(({ id }) => id)] : []) })
  })
  useEffect(() => eventBus.subscribe('gear-list:fold', ({ isFolded }) => foldAll(isFolded)), [])
  const shown = useMemo(
    () =>
      groups.map((group) => {
        // A group can stand for several categories. The one that was asked for gets the new row;
        // without it the first of the group does.
        const target = group.categoryIds.find((id) => id === addingTo)
        // Folded groups and reorder mode do not count as empty, so no add row hangs under a bare
        // header. A target from addingTo shows the footer regardless of both.
        const isEmpty = !group.rows.length && !isReordering && !folded.has(group.id)
        return {
          id: group.id,
          rows: group.rows,
          header: <CategoryHeader group={group} />,
          // An empty group is just its row for adding.
          footer: !isPhone && !isReadOnly && (target || isEmpty) && (
            <GroupFooter categoryId={target ?? group.categoryIds[0] ?? ''} />
          ),
        }
      }),
    [groups, addingTo, isReordering, folded, isPhone, isReadOnly],
  )
  return (
    <div className="list" data-query={query}>
      <ChangeLine />
      {groups.length > 0 && (
        <div className="ui-card" {...events} {...drag} {...visits}>
          <GroupedList
            ref={list}
            label={t('gearList.title', 'Gear List')}
            groups={shown}
            renderRow={renderRow}
            isExact={isPlain}
            rowHeight={isPhone ? 58 : isCoarse ? 52 : 34}
            headerHeight={isPhone || isCoarse ? 44 : 34}
            selectedIds={selected}
          />
          <RowMenu />
          <FloatingBulkBar selectedItems={selected} />
        </div>
      )}
      {groups.length === 0 && <Nothing isSearching={query !== ''} isFiltered={isFiltered} />}
      {!query && !isFiltered && !isReadOnly && <NewCategory />}
    </div>
  )
})

/**
 * The search comes first: with a query and a change filter both active, the way out that is
 * offered is to clear the search.
 */
function Nothing({ isSearching, isFiltered }: { isSearching: boolean; isFiltered: boolean }) {
  if (isSearching) return <NothingFound />
  return isFiltered ? <NothingChanged /> : <EmptyList />
}

/** The last change of the kind that is shown was undone, or exported. */
function NothingChanged() {
  const { t } = useTranslation()
  const { holder } = useGearList()
  return (
    <EmptyState
      illustration="list"
      title={t('gearList.changes.empty', 'No such row is left')}
      description={t('gearList.changes.emptyText', 'What was changed here is as it was in the last export.')}
      action={{
        label: t('workspace.changes.showAll', 'Show all rows'),
        onClick: () => setDiffFilter(holder.id, 'all'),
      }}
    />
  )
}

function NothingFound() {
  const { t } = useTranslation()
  const { view } = useGearList()
  return (
    <EmptyState
      illustration="search"
      title={t('gearList.search.empty', 'Nothing on this list fits')}
      action={{
        label: t('ui.search.clear', 'Clear search'),
        onClick: () => view.setState({ query: '' }),
      }}
    />
  )
}

function GroupFooter({ categoryId }: { categoryId: string }) {
  const { t } = useTranslation()
  // A category that cannot be found gives an empty name instead of failing.
  const name = useHolder((project) => findCategory(project, categoryId)?.name)
  return <AddRow categoryId={categoryId} categoryName={categoryDisplayName(t, name ?? '')} />
}
