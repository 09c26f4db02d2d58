import { useEffect, useState } from 'react'
import { useNavigate } from 'react-router'
import { refreshSharedProjects } from '@/core/collab'
import { useIsDownloaded } from '@/core/records'
import { useCurrentUid } from '@/data/auth'
import { useTranslation } from '@/i18n'
import { EmptyState } from '@/shared/components'
import { PageSkeleton } from '@/shared/components/PageSkeleton'
import { useInitialLoad } from '@/shared/hooks/storage/useInitialLoad'

const longestWaitMs = 8000

/** Whether the project may still arrive: on a new device all are on their way, and those of others come last. */
function useMayArrive(): boolean {
  const uid = useCurrentUid()
  const { isLoading } = useInitialLoad('projects')
  const [hasAsked, setHasAsked] = useState(false)
  useEffect(() => {
    if (!uid || isLoading) return
    const end = () => setHasAsked(true)
    const timer = setTimeout(end, navigator.onLine ? longestWaitMs : 0)
    refreshSharedProjects().then(end, end) // what can't be asked isn't here either
    return () => clearTimeout(timer)
  }, [uid, isLoading])
  return !!uid && !hasAsked
}

/** Stands where an address leads to a project that this device doesn't have. */
export function MissingProject() {
  const { t } = useTranslation()
  const navigate = useNavigate()
  const mayArrive = useMayArrive()
  const isDownloaded = useIsDownloaded()
  if (mayArrive) return <PageSkeleton label={t('common.loading', 'Loading…')} />
  return (
    <EmptyState
      title={
        isDownloaded
          ? t('workspace.missing.title', 'This project is not on this device')
          : t('workspace.missing.notFetched', 'This project is not on this device yet')
      }
      description={
        isDownloaded
          ? t(
              'workspace.missing.text',
              'It may have been deleted, it is on another device, or it is no longer shared with you.',
            )
          : t(
              'workspace.missing.notFetchedText',
              'What is in your account comes as soon as the server can be reached.',
            )
      }
      action={{
        label: t('errors.notFound.actions.dashboard', 'Go to dashboard'),
        onClick: () => navigate('/'),
      }}
    />
  )
}
