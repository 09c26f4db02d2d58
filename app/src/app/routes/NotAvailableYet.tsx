import { useLocation, useNavigate } from 'react-router'
import { useTranslation } from '@/i18n'
import { Button, EmptyState, PageHeader, SeoHead } from '@/shared/components'
import { usePageTitle } from '../layout/usePageTitle'

/** Stands at addresses whose page comes with a later version. */
export function NotAvailableYet() {
  const { t } = useTranslation()
  const title = usePageTitle()
  const navigate = useNavigate()
  const { pathname } = useLocation()
  return (
    <div className="flex flex-1 flex-col px-3 pt-4 pb-8 md:px-6">
      <SeoHead title={title} />
      <PageHeader title={title} />
      <EmptyState
        illustration="time"
        title={t('navigation.notYet.title', '{page} is not available yet', { page: title })}
        description={t('navigation.notYet.text', 'This page comes with a later version.')}
      >
        {pathname !== '/' && (
          <Button onClick={() => void navigate('/')}>
            {t('errors.notFound.actions.dashboard', 'Go to dashboard')}
          </Button>
        )}
      </EmptyState>
    </div>
  )
}
