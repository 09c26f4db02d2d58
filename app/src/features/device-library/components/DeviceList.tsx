import { memo, useMemo } from 'react'
import type { DeviceGroup } from '@/data/devices'
import { useTranslation } from '@/i18n'
import { EntryList, type EntryListProps } from '@/shared/components/ListPage/EntryList'
import { useMediaQuery } from '@/shared/hooks/ui/useMediaQuery'
import type { LibraryItem } from '@/types'
import { ColumnHead } from './ColumnHead'
import { DeviceRow } from './DeviceRow'

interface DeviceListProps extends EntryListProps {
  groups: readonly DeviceGroup[]
}

const renderRow = (device: LibraryItem) => <DeviceRow device={device} />

/** Drawn again only when it shows something else: typing goes on above it. */
export const DeviceList = memo(function DeviceList({ groups, ...list }: DeviceListProps) {
  const { t } = useTranslation()
  const isPhone = useMediaQuery('(max-width: 767px)')
  const sections = useMemo(
    () =>
      groups.map(({ category, devices: rows }) => ({
        id: category.slug,
        header: <ColumnHead category={category} count={rows.length} />,
        rows,
      })),
    [groups],
  )
  return (
    <EntryList
      {...list}
      label={t('library.devices', 'Devices')}
      groups={sections}
      renderRow={renderRow}
      phoneRowHeight={58}
      headerHeight={isPhone ? 36 : 32}
    />
  )
})
