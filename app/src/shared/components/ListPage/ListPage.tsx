import { ListChecks, Plus } from 'lucide-react'
import { type PointerEvent, type ReactNode, use, useMemo } from 'react'
import { useTranslation } from '@/i18n'
import { ReadOnly } from '@/shared/contexts/readOnly'
import { useArrivalReason } from '@/shared/hooks/storage/useArrivalReason'
import { useMediaQuery } from '@/shared/hooks/ui/useMediaQuery'
import { classNames } from '@/shared/utils/classNames'
import { BulkBar } from '../BulkBar'
import { Button, IconButton } from '../Button'
import { Skeleton } from '../Skeleton'
import { DetailPanel } from './DetailPanel'
import { type ListAction, ListHead } from './ListHead'
import { ListCaptions } from './ListRow'
import { ListRows } from './ListRows'
import { ListSearchField } from './ListSearchField'
import { type ListViews, ViewChoice, ViewPills } from './ListViews'
import { FoldedParts, ListContext } from './listContext'
import type { ListColumn, ListSorting } from './listTypes'
import { NothingHere } from './NothingHere'
import type { ListPageState } from './useListPage'
import './ListPage.css'

interface ListPageProps<Entry extends { id: string }, View extends string> {
  /** The state of the page, from `useListPage`. */
  page: ListPageState<Entry>
  title: string
  /** Stands beside the title: how much there is, or tabs to the other parts of the page. */
  subtitle?: ReactNode
  /** The columns. Keep this the same array, as the rows are drawn again with another one. */
  columns: readonly ListColumn<Entry>[]
  /** Sorts the list when somebody presses a caption. */
  sorting?: ListSorting
  /** Figures about the whole list, such as a `Slate`. They stand above the search, on phones above it all. */
  overview?: ReactNode
  /** What the search looks through, such as "Search name, city"; or a field of the page's own. */
  search: ReactNode
  /** Keeps the search at the top on phones, where it stands at the thumb otherwise. */
  searchOnTop?: boolean
  /** The page's blue button. It gets what was searched for without a result. */
  create?: { label: string; onSelect: (name: string) => void }
  /** All else that concerns the whole list. */
  actions?: readonly (ListAction | false)[]
  /** A menu that changes the order. */
  order?: ReactNode
  /** What part of the list is shown, chosen in its first line; on phones in a row of pills. */
  views?: ListViews<View>
  /** `Facets`: what part of a long list is shown, in a column of its own. */
  facets?: ReactNode
  /** A `YearSwitch`, where the list tells of a year. */
  year?: ReactNode
  /** The open entry: `DetailHead`, `ui-detail-body` and `ui-detail-foot`. */
  detail?: (entry: Entry) => ReactNode
  /** What the panel says where the address names nothing of this list. */
  missing?: string
  /** The accessible name of the open entry. */
  nameOf: (entry: Entry) => string
  /** Buttons for what can be done with several entries at once. */
  bulk?: (selected: readonly Entry[]) => ReactNode
  /** Where the list is empty: an `EmptyState` of the page; otherwise nothing was found. */
  empty?: ReactNode
  isLoading?: boolean
  /** The list is a part of a page that has its own title, such as a project's tab. */
  isPart?: boolean
  /** The tour that shows somebody around the list. */
  tour?: string
  phoneRowHeight?: number
  className?: string
  onRowsPointerDown?: (event: PointerEvent<HTMLElement>) => void
  /** Dialogs, and what else floats above the page. */
  children?: ReactNode
}

const noKeys = { shiftKey: false, ctrlKey: false, metaKey: false }

/** A long list with its filters on the left and the open entry on the right. */
export function ListPage<Entry extends { id: string }, View extends string = string>({
  page,
  title,
  subtitle,
  columns,
  sorting,
  overview,
  search,
  searchOnTop = false,
  create: offered,
  actions = [],
  order,
  views,
  facets,
  year,
  detail,
  missing,
  nameOf,
  bulk,
  empty,
  isLoading = false,
  isPart = false,
  tour,
  phoneRowHeight = 58,
  className,
  onRowsPointerDown,
  children,
}: ListPageProps<Entry, View>) {
  const { t } = useTranslation()
  const create = use(ReadOnly) ? undefined : offered
  const isWide = useMediaQuery('(min-width: 1024px)')
  const isRoomy = useMediaQuery('(min-width: 1280px)')
  const isPhone = useMediaQuery('(max-width: 767px)')
  const hasRoom = useMediaQuery('(min-width: 1440px)')
  const { entry, openId, close, selected, setSelecting, isSelecting } = page
  const isFolded = isWide && !isRoomy && detail !== undefined && openId !== undefined
  const canSelect = bulk !== undefined
  const hasHeads = columns.some(({ label }) => label)
  const isEmpty = !page.shown.length && !isLoading
  const arrivalReason = useArrivalReason()
  const list = useMemo(() => {
    const { press } = page.list
    return { ...page.list, columns, press: canSelect ? press : (id: string) => press(id, noKeys) }
  }, [page.list, columns, canSelect])
  return (
    <div
      className={classNames('ui-list-page', !searchOnTop && 'searches-below', !bulk && 'is-plain', className)}
      data-selecting={isSelecting || selected.length > 0 || undefined}
    >
      <ListHead
        title={title}
        subtitle={subtitle}
        year={year}
        create={create}
        actions={actions}
        order={!searchOnTop && order}
        isPart={isPart}
        tour={tour}
        isEmpty={isEmpty}
        showsCreate={searchOnTop}
        select={
          bulk && !isEmpty ? { isOn: isSelecting, onChange: setSelecting, onAll: page.selectAll } : undefined
        }
      />
      <div className="columns">
        {!isFolded && facets}
        {views && !isWide && <ViewPills views={views} />}
        <div className="list ui-card">
          {(overview || (year && !isWide)) && (
            <div className="overview">
              {!isWide && year}
              {overview}
            </div>
          )}
          <div className="tools">
            {views && isWide && <ViewChoice views={views} isNarrow={openId !== undefined && !hasRoom} />}
            <FoldedParts value={isFolded}>
              {typeof search === 'string' ? <ListSearchField page={page} label={search} /> : search}
              {isFolded && facets}
            </FoldedParts>
            {isWide || searchOnTop
              ? order
              : create && (
                  <IconButton
                    variant={isEmpty ? 'default' : 'primary'}
                    icon={Plus}
                    label={create.label}
                    data-tour="page-action"
                    onClick={() => create.onSelect('')}
                  />
                )}
          </div>
          {hasHeads && page.shown.length > 0 && <ListCaptions columns={columns} sorting={sorting} />}
          <div className="rows" data-tour="list-rows" onPointerDown={onRowsPointerDown}>
            {page.shown.length > 0 ? (
              <ListContext value={list}>
                <ListRows
                  ref={page.rows}
                  label={title}
                  groups={page.groups}
                  currentId={isPhone ? undefined : openId}
                  selectedIds={page.selectedIds}
                  phoneRowHeight={phoneRowHeight}
                  hasHeads={hasHeads}
                  onOpen={page.open}
                  onSelect={bulk ? page.list.select : undefined}
                  onSelectAll={bulk ? page.selectAll : undefined}
                />
              </ListContext>
            ) : isLoading ? (
              <Skeleton className="m-4" lines={12} />
            ) : (
              (!arrivalReason && empty) || (
                <NothingHere query={page.query} create={create} arrivalReason={arrivalReason} />
              )
            )}
          </div>
        </div>
        {detail && openId !== undefined && (
          <DetailPanel
            label={entry ? nameOf(entry) : t('ui.list.details', 'Details')}
            entryId={entry?.id}
            takesFocus={page.isByKey}
            onClose={close}
          >
            {entry ? (
              detail(entry)
            ) : isLoading ? (
              <Skeleton lines={6} />
            ) : (
              <div className="missing">
                <p>{missing ?? t('ui.list.missing', 'This entry is no longer here.')}</p>
                <Button onClick={close}>{t('ui.close', 'Close')}</Button>
              </div>
            )}
          </DetailPanel>
        )}
      </div>
      {bulk && selected.length > 0 && (
        <BulkBar count={selected.length} onClear={() => setSelecting(false)}>
          {selected.length < page.shown.length && (
            <Button size="sm" icon={ListChecks} onClick={page.selectAll}>
              {t('ui.list.selectAll', 'Select all')}
            </Button>
          )}
          {bulk(selected)}
        </BulkBar>
      )}
      {children}
    </div>
  )
}
