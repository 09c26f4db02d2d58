import { Ellipsis, FileDown, HardDriveDownload, ListChecks, Plus } from 'lucide-react'
import { memo } from 'react'
import { useTranslation } from '@/i18n'
import { Button, IconButton, Menu, PageHeader } from '@/shared/components'
import { TopLineActions } from '@/shared/contexts/topLine'
import { useMediaQuery } from '@/shared/hooks/ui/useMediaQuery'
import { numberFormat } from '@/shared/utils/numberFormat'
import type { LibraryItem } from '@/types'
import { exportDevices } from '../hooks/exportDevices'

interface LibraryHeadProps {
  deviceCount: number
  ownDevices: readonly LibraryItem[]
  isSelecting: boolean
  onSelect: (isSelecting: boolean) => void
  onImport: () => void
  onCreate: () => void
}

/** The page's title with what concerns the whole library; on phones its actions stand in the top line. */
export const LibraryHead = memo(function LibraryHead({
  deviceCount,
  ownDevices,
  isSelecting,
  onSelect,
  onImport,
  onCreate,
}: LibraryHeadProps) {
  const { t, tPlural, locale } = useTranslation()
  const isWide = useMediaQuery('(min-width: 1024px)')
  const importEntry = {
    label: t('library.import.title', 'Import CSV'),
    icon: HardDriveDownload,
    onSelect: onImport,
  }
  const more = (
    <Menu
      trigger={
        <IconButton
          icon={Ellipsis}
          variant={isWide ? 'default' : 'quiet'}
          label={t('library.more', 'More actions')}
        />
      }
      items={[
        !isWide && importEntry,
        {
          label: t('library.export', 'Export custom devices'),
          icon: FileDown,
          disabledReason: ownDevices.length
            ? undefined
            : t('library.noOwn', 'You have no custom devices yet.'),
          onSelect: () => void exportDevices(ownDevices, t),
        },
        {
          label: t('library.select', 'Select devices'),
          icon: ListChecks,
          checked: isSelecting,
          closes: true,
          onSelect: () => onSelect(!isSelecting),
        },
      ]}
    />
  )
  const counts = [
    tPlural(
      'library.count',
      deviceCount,
      { one: '{count} device', other: '{count} devices' },
      { count: numberFormat(locale).format(deviceCount) },
    ),
    ownDevices.length > 0 &&
      t('library.customCount', '{count} custom', { count: numberFormat(locale).format(ownDevices.length) }),
  ]
  return (
    <>
      <PageHeader
        title={t('library.title', 'Device Library')}
        subtitle={deviceCount > 0 && counts.filter(Boolean).join(', ')} // the catalog takes a moment
        actions={
          <>
            {more}
            <Button icon={HardDriveDownload} onClick={onImport}>
              {importEntry.label}
            </Button>
            <Button variant="primary" icon={Plus} onClick={() => onCreate()}>
              {t('library.newDevice', 'New device')}
            </Button>
          </>
        }
      />
      {!isWide && (
        <TopLineActions>
          <IconButton icon={Plus} label={t('library.newDevice', 'New device')} onClick={() => onCreate()} />
          {more}
        </TopLineActions>
      )}
    </>
  )
})
