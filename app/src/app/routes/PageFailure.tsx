import { useTranslation } from '@/i18n'
import { ErrorState } from '@/shared/components'
import { isChunkFailure } from '@/shared/utils/lazyWithRetry'
import { reloadApp } from '@/shared/utils/reloadApp'

/** In place of a page that could not be loaded or shown. */
export function PageFailure({ error }: { error: Error }) {
  const { t } = useTranslation()
  // Loaded anew without a network, not even this much would be left.
  if (isChunkFailure(error) && navigator.onLine === false)
    return (
      <ErrorState
        title={t('errors.page.awayTitle', 'This page is not on this device yet')}
        description={t('errors.page.awayText', 'It opens by itself once you are online again.')}
      />
    )
  return (
    <ErrorState
      title={t('errors.page.title', 'This page could not be shown')}
      description={t(
        'errors.page.description',
        'Your data is safe. Refresh the page, or go on with another one.',
      )}
      primaryAction={{ label: t('errors.modal.refresh', 'Refresh page'), onClick: () => reloadApp() }}
    >
      <ErrorDetails error={error} />
    </ErrorState>
  )
}

/** For people who report the fault. */
export function ErrorDetails({ error }: { error: Error }) {
  const { t } = useTranslation()
  return (
    <details className="max-w-160 text-quiet">
      <summary>{t('errors.details', 'Details')}</summary>
      <code className="wrap-anywhere">{error.message}</code>
    </details>
  )
}
