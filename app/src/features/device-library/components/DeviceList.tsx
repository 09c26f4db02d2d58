import { type KeyboardEvent, memo, type Ref, useMemo } from 'react'
import type { DeviceGroup } from '@/data/devices'
import { useTranslation } from '@/i18n'
import { GroupedList, type GroupedListHandle } from '@/shared/components/GroupedList'
import { useMediaQuery } from '@/shared/hooks/ui/useMediaQuery'
import type { LibraryItem } from '@/types'
import { ColumnHead } from './ColumnHead'
import { DeviceRow } from './DeviceRow'

interface DeviceListProps {
  groups: readonly DeviceGroup[]
  currentId: string | undefined
  selectedIds: ReadonlySet<string>
  onOpen: (id: string, options: { byKey: boolean }) => void
  onSelect: (id: string, event: { shiftKey: boolean }) => void
  ref?: Ref<GroupedListHandle>
}

const renderRow = (device: LibraryItem) => <DeviceRow device={device} />

/** Drawn again only when it shows something else: typing goes on above it. */
export const DeviceList = memo(function DeviceList({
  groups,
  currentId,
  selectedIds,
  onOpen,
  onSelect,
  ref,
}: DeviceListProps) {
  const { t } = useTranslation()
  const isPhone = useMediaQuery('(max-width: 767px)')
  const isTouch = useMediaQuery('(pointer: coarse)')
  const sections = useMemo(
    () =>
      groups.map(({ category, devices: rows }) => ({
        id: category.slug,
        header: <ColumnHead category={category} count={rows.length} />,
        rows,
      })),
    [groups],
  )
  const handleKey = (event: KeyboardEvent, device: LibraryItem) => {
    if (event.key === 'Enter') onOpen(device.id, { byKey: true })
    else if (event.key === ' ') onSelect(device.id, event)
    else return
    event.preventDefault()
  }
  return (
    <GroupedList
      ref={ref}
      label={t('library.devices', 'Devices')}
      groups={sections}
      renderRow={renderRow}
      onRowKeyDown={handleKey}
      isExact
      // What a search finds changes with each key; rows out of sight would only hold it up.
      drawnWhole={0}
      rowHeight={isPhone ? 58 : isTouch ? 52 : 34}
      headerHeight={isPhone ? 36 : 32}
      selectedIds={selectedIds}
      rowClassName={(device) => (device.id === currentId ? 'is-current' : undefined)}
    />
  )
})
