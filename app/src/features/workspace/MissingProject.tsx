import { type ReactNode, useEffect, useState } from 'react'
import { useNavigate } from 'react-router'
import { refreshSharedProjects } from '@/core/collab'
import { useIsDownloaded, useMayArrive } from '@/core/records'
import { useCurrentUid } from '@/data/auth'
import { useTranslation } from '@/i18n'
import { EmptyState, PageHeader, SeoHead } from '@/shared/components'
import { PageSkeleton } from '@/shared/components/PageSkeleton'
import { useInitialLoad } from '@/shared/hooks/storage/useInitialLoad'

const longestWaitMs = 8000

/**
 * Whether to wait for the project: on a new device all are on their way, after each start those that are new, and those of
 * others come last.
 */
function useIsAwaited(isComing: boolean): boolean {
  const uid = useCurrentUid()
  const { isLoading } = useInitialLoad('projects')
  const [hasAsked, setHasAsked] = useState(false)
  const [hasWaited, setHasWaited] = useState(false)
  useEffect(() => {
    if (!uid || isLoading) return
    const timer = setTimeout(() => setHasWaited(true), navigator.onLine ? longestWaitMs : 0)
    const end = () => setHasAsked(true)
    refreshSharedProjects().then(end, end) // what can't be asked isn't here either
    return () => clearTimeout(timer)
  }, [uid, isLoading])
  return !!uid && !hasWaited && (!hasAsked || isComing)
}

/** Stands where an address leads to a project that this device doesn't have, above what is left of it. */
export function MissingProject({ children }: { children?: ReactNode }) {
  const { t } = useTranslation()
  const navigate = useNavigate()
  const isDownloaded = useIsDownloaded()
  const mayArrive = useMayArrive()
  const isAwaited = useIsAwaited(isDownloaded && mayArrive)
  if (isAwaited && !children) return <PageSkeleton label={t('common.loading', 'Loading…')} />
  const title = mayArrive
    ? t('workspace.missing.notFetched', 'This project is not on this device yet')
    : t('workspace.missing.title', 'This project is not on this device')
  if (children) {
    return (
      <>
        <SeoHead title={title} />
        <PageHeader className="missing-project" title={title} />
        {children}
      </>
    )
  }
  return (
    <EmptyState
      title={title}
      description={
        mayArrive
          ? t(
              'workspace.missing.notFetchedText',
              'What is in your account comes as soon as the server can be reached.',
            )
          : t(
              'workspace.missing.text',
              'It may have been deleted, it is on another device, or it is no longer shared with you.',
            )
      }
      action={{
        label: t('errors.notFound.actions.dashboard', 'Go to dashboard'),
        onClick: () => navigate('/'),
      }}
    />
  )
}
