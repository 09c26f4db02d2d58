import { FileCheck, HardDriveDownload, History, Plus } from 'lucide-react'
import { useNavigate } from 'react-router'
import { useTranslation } from '@/i18n'
import { Button, ButtonLink, IconButton, type MenuItem, PageHeader } from '@/shared/components'
import { MoreMenu } from '@/shared/components/MoreMenu'
import { TopLineActions } from '@/shared/contexts/topLine'
import { useMediaQuery } from '@/shared/hooks/ui/useMediaQuery'
import { offloadPath } from '../offloadAddress'

interface OverviewHeadProps {
  /** What can be done with the production that is shown. */
  items: readonly MenuItem[]
  /** Missing where the page itself has the button. */
  onCopy?: (() => void) | undefined
  /** The tour that begins on this page. */
  tour?: string
}

/** Drives are verified, and earlier copies looked up, also by people who have no production here. */
export function OverviewHead({ items, onCopy, tour }: OverviewHeadProps) {
  const { t } = useTranslation()
  const navigate = useNavigate()
  const isWide = useMediaQuery('(min-width: 1024px)')
  const verify = t('dataManagement.verify.title', 'Verify a drive')
  const history = t('dataManagement.overview.history', 'History')
  const copy = t('dataManagement.copyCard', 'Copy card')
  const menuOf = (entries: readonly MenuItem[]) =>
    entries.length > 0 && <MoreMenu label={t('ui.list.more', 'More actions')} items={entries} />
  return (
    <>
      <PageHeader
        tour={tour}
        title={t('dataManagement.title', 'Data Management')}
        actions={
          isWide && (
            <>
              {menuOf(items)}
              <ButtonLink icon={FileCheck} to={offloadPath({ step: 'verify' })}>
                {verify}
              </ButtonLink>
              <ButtonLink icon={History} to="/data-management/history">
                {history}
              </ButtonLink>
              {onCopy && (
                <Button variant="primary" icon={HardDriveDownload} onClick={onCopy}>
                  {copy}
                </Button>
              )}
            </>
          )
        }
      />
      <TopLineActions>
        {menuOf([
          { label: verify, icon: FileCheck, onSelect: () => void navigate(offloadPath({ step: 'verify' })) },
          { label: history, icon: History, onSelect: () => void navigate('/data-management/history') },
          ...items,
        ])}
        {onCopy && <IconButton icon={Plus} label={copy} onClick={onCopy} />}
      </TopLineActions>
    </>
  )
}
