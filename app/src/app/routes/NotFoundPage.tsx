import { useLocation, useNavigate } from 'react-router'
import { useTranslation } from '@/i18n'
import { ErrorState, SeoHead } from '@/shared/components'

const longestPath = 30

export function NotFoundPage() {
  const { t } = useTranslation()
  const { pathname } = useLocation()
  const navigate = useNavigate()
  const path = pathname.length > longestPath ? `…${pathname.slice(-longestPath)}` : pathname
  const title = t('errors.notFound.title', 'Page not found')
  return (
    <>
      <SeoHead title={title} description="The page you requested could not be found." noindex />
      <ErrorState
        title={title}
        description={t(
          'errors.notFound.description',
          'The page "{path}" doesn\'t exist. It may have been moved or removed.',
          { path },
        )}
        primaryAction={{
          label: t('errors.notFound.actions.dashboard', 'Go to dashboard'),
          onClick: () => void navigate('/'),
        }}
      />
    </>
  )
}
