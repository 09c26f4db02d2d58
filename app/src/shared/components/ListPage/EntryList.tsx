import type { ComponentProps, KeyboardEvent, Ref } from 'react'
import { useMediaQuery } from '@/shared/hooks/ui/useMediaQuery'
import { GroupedList, type GroupedListHandle } from '../GroupedList'

/** What each page with such a list passes on to it. */
export interface EntryListProps {
  /** The entry whose details are open. */
  currentId: string | undefined
  selectedIds: ReadonlySet<string>
  onOpen: (id: string, options: { byKey: boolean }) => void
  onSelect: (id: string, event: { shiftKey: boolean }) => void
  ref?: Ref<GroupedListHandle>
}

type OwnProps<Row extends { id: string }> = EntryListProps &
  Pick<ComponentProps<typeof GroupedList<Row>>, 'label' | 'groups' | 'renderRow' | 'headerHeight'> & {
    /** With two lines in a row. */
    phoneRowHeight: number
  }

/** The list beside which details open: Enter opens a row, Space selects it. */
export function EntryList<Row extends { id: string }>({
  currentId,
  onOpen,
  onSelect,
  phoneRowHeight,
  ...list
}: OwnProps<Row>) {
  const isPhone = useMediaQuery('(max-width: 767px)')
  const isTouch = useMediaQuery('(pointer: coarse)')
  const handleKey = (event: KeyboardEvent, { id }: Row) => {
    if (event.key === 'Enter') onOpen(id, { byKey: true })
    else if (event.key === ' ') onSelect(id, event)
    else return
    event.preventDefault()
  }
  return (
    <GroupedList
      {...list}
      onRowKeyDown={handleKey}
      isExact
      // What a search finds changes with each key; rows out of sight would only hold it up.
      drawnWhole={0}
      rowHeight={isPhone ? phoneRowHeight : isTouch ? 52 : 34}
      rowClassName={({ id }) => (id === currentId ? 'is-current' : undefined)}
    />
  )
}
