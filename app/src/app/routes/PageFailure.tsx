import { type ErrorInfo, Suspense, useState } from 'react'
import { useTranslation } from '@/i18n'
import { Button, ErrorState } from '@/shared/components'
import { ErrorBoundary } from '@/shared/components/ErrorBoundary'
import { isMissingOffline, lazyWithRetry } from '@/shared/utils/lazyWithRetry'
import { reloadApp } from '@/shared/utils/reloadApp'

const CrashReport = lazyWithRetry(() => import('./CrashReport'), { componentName: 'CrashReport' })

/** What an `ErrorBoundary` tells of a failure. */
export type Failure = readonly [error: Error, errorInfo: ErrorInfo | null]

/** Stands in place of a page that could not be loaded or shown. */
export function PageFailure({ failure }: { failure: Failure }) {
  const { t } = useTranslation()
  // Loaded anew without a network, not even this much would be left.
  if (isMissingOffline(failure[0])) {
    return (
      <ErrorState
        title={t('errors.page.awayTitle', 'This page is not on this device yet')}
        description={t('errors.page.awayText', 'It opens by itself once you are online again.')}
      />
    )
  }
  return (
    <ErrorState
      title={t('errors.page.title', 'This page could not be shown')}
      description={t(
        'errors.page.description',
        'Your data is safe. Refresh the page, or go on with another one.',
      )}
      primaryAction={{ label: t('errors.modal.refresh', 'Refresh page'), onClick: () => reloadApp() }}
    >
      <ErrorDetails failure={failure} />
    </ErrorState>
  )
}

/** The details of a fault, for people who report it. */
export function ErrorDetails({ failure: [error, errorInfo] }: { failure: Failure }) {
  const { t } = useTranslation()
  const [isReporting, setIsReporting] = useState(false)
  const open = (
    <Button variant="quiet" onClick={() => setIsReporting(true)}>
      {t('errors.report.open', 'Report this fault')}
    </Button>
  )
  return (
    <>
      <details className="max-w-160 text-quiet">
        <summary>{t('errors.details', 'Details')}</summary>
        <code className="wrap-anywhere">{error.message}</code>
      </details>
      {isReporting ? (
        <ErrorBoundary
          fallback={
            <p>{t('errors.report.failed', 'This was not sent. Try again in a minute, with a network.')}</p>
          }
        >
          <Suspense fallback={open}>
            <CrashReport error={error} errorInfo={errorInfo} />
          </Suspense>
        </ErrorBoundary>
      ) : (
        open
      )}
    </>
  )
}
