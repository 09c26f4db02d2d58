import { Link, useLocation } from 'react-router'
import { useTranslation } from '@/i18n'
import { SeoHead } from '@/shared/components/SeoHead'
import { usePageTitle } from '../layout/usePageTitle'

/** Stands at addresses whose page comes with a later version. */
export function NotAvailableYet() {
  const { t } = useTranslation()
  const title = usePageTitle()
  const { pathname } = useLocation()
  return (
    <div className="grid flex-1 place-content-center justify-items-center gap-3 p-12 text-center">
      <SeoHead title={title} />
      <h1 className="text-base font-semibold">
        {t('navigation.notYet.title', '{page} is not available yet', { page: title })}
      </h1>
      <p className="text-quiet">{t('navigation.notYet.text', 'This page comes with a later version.')}</p>
      {pathname !== '/' && (
        <Link className="ui-button" to="/">
          {t('errors.notFound.actions.dashboard', 'Go to dashboard')}
        </Link>
      )}
    </div>
  )
}
