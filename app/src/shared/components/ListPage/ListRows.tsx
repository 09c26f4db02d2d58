import { type CSSProperties, type KeyboardEvent, memo, type Ref, useMemo, useState } from 'react'
import { useMediaQuery } from '@/shared/hooks/ui/useMediaQuery'
import { watchForScans } from '@/shared/utils/scannerKeys'
import { GroupedList, type GroupedListHandle } from '../GroupedList'
import { ColumnHeads, ListGroupHead, ListRow } from './ListRow'
import type { ListGroup } from './listTypes'

type Row = { id: string }

interface ListRowsProps {
  label: string
  groups: readonly ListGroup<Row>[]
  /** The entry whose details are open. */
  currentId: string | undefined
  selectedIds: ReadonlySet<string>
  phoneRowHeight: number
  /** The columns have names. */
  hasHeads: boolean
  onOpen: (id: string, options: { byKey: boolean }) => void
  /** Undefined where nothing can be done with several entries. */
  onSelect: ((id: string, event: { shiftKey: boolean }) => void) | undefined
  onSelectAll: (() => void) | undefined
  ref?: Ref<GroupedListHandle>
}

const renderRow = (entry: Row) => <ListRow entry={entry} />
const columnHeads = <ColumnHeads />

/** Enter opens a row, Space selects it, Ctrl+A all of them. Drawn again only when it shows something else: typing goes on above it. */
export const ListRows = memo(function ListRows({
  groups,
  currentId,
  phoneRowHeight,
  hasHeads,
  onOpen,
  onSelect,
  onSelectAll,
  ...list
}: ListRowsProps) {
  const isPhone = useMediaQuery('(max-width: 767px)')
  const isTouch = useMediaQuery('(pointer: coarse)')
  const rowHeight = isPhone ? phoneRowHeight : isTouch ? 52 : 34
  const sections = useMemo(
    () =>
      groups.map((group) => ({
        id: group.id,
        header: group.title !== undefined && <ListGroupHead {...group} />,
        rows: group.entries,
      })),
    [groups],
  )
  const [isScanned] = useState(watchForScans)
  const handleKey = (event: KeyboardEvent, { id }: Row) => {
    // The Enter after a scanned label would open whatever has the focus.
    if (isScanned(event)) return
    if (event.key === 'Enter') onOpen(id, { byKey: true })
    else if (event.key === ' ' && onSelect) onSelect(id, event)
    else if (event.key === 'a' && (event.ctrlKey || event.metaKey) && onSelectAll) onSelectAll()
    else return
    event.preventDefault()
  }
  return (
    <div style={{ '--list-row-height': `${rowHeight}px` } as CSSProperties}>
      <GroupedList
        {...list}
        groups={sections}
        renderRow={renderRow}
        hasCells
        columnHeads={hasHeads && columnHeads}
        onRowKeyDown={handleKey}
        isExact
        // What a search finds changes with each key; rows out of sight would only hold it up.
        drawnWhole={0}
        rowHeight={rowHeight}
        headerHeight={isPhone ? 36 : 34}
        rowClassName={({ id }) => (id === currentId ? 'is-current' : undefined)}
      />
    </div>
  )
})
