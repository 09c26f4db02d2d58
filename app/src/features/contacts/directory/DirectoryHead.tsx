import { CalendarCheck, Ellipsis, GitMerge, HardDriveDownload, ListChecks, Plus } from 'lucide-react'
import type { ReactNode } from 'react'
import { useNavigate } from 'react-router'
import { useTranslation } from '@/i18n'
import { Button, IconButton, Menu, PageHeader } from '@/shared/components'
import { TopLineActions } from '@/shared/contexts/topLine'
import { useMediaQuery } from '@/shared/hooks/ui/useMediaQuery'

interface DirectoryHeadProps {
  /** Leads to the other parts of the page. */
  tabs: ReactNode
  orderMenu: ReactNode
  duplicateCount: number
  isSelecting: boolean
  onSelect: () => void
  onCreate: () => void
  onImport: () => void
  onShowDuplicates: () => void
}

/** What concerns the whole address book; on phones it stands in the line above the page. */
export function DirectoryHead({
  tabs,
  orderMenu,
  duplicateCount,
  isSelecting,
  onSelect,
  onCreate,
  onImport,
  onShowDuplicates,
}: DirectoryHeadProps) {
  const { t, tPlural } = useTranslation()
  const navigate = useNavigate()
  const isWide = useMediaQuery('(min-width: 1024px)')
  const importLabel = t('contacts.import.action', 'Import')
  const duplicates = tPlural('contacts.merge.likely', duplicateCount, {
    one: '{count} likely duplicate',
    other: '{count} likely duplicates',
  })
  return (
    <>
      <PageHeader
        title={t('contacts.title', 'Contacts')}
        subtitle={tabs}
        actions={
          <>
            {duplicateCount > 0 && (
              <Button variant="quiet" icon={GitMerge} onClick={onShowDuplicates}>
                {duplicates}
              </Button>
            )}
            <Button icon={HardDriveDownload} onClick={onImport}>
              {importLabel}
            </Button>
            <Button variant="primary" icon={Plus} onClick={onCreate}>
              {t('contacts.new', 'New contact')}
            </Button>
          </>
        }
      />
      {!isWide && (
        <TopLineActions>
          {orderMenu}
          <Menu
            trigger={<IconButton icon={Ellipsis} label={t('contacts.more', 'More actions')} />}
            items={[
              {
                label: t('contacts.board.title', 'Availability'),
                icon: CalendarCheck,
                onSelect: () => void navigate('/contacts?tab=crew'),
              },
              { label: importLabel, icon: HardDriveDownload, onSelect: onImport },
              {
                label: t('contacts.select', 'Select contacts'),
                icon: ListChecks,
                checked: isSelecting,
                closes: true,
                onSelect,
              },
              duplicateCount > 0 && { label: duplicates, icon: GitMerge, onSelect: onShowDuplicates },
            ]}
          />
        </TopLineActions>
      )}
    </>
  )
}
