import { useState } from 'react'
import type { ActivityFilter } from '@/data/collab/activity/activityLogService'
import { useTranslation } from '@/i18n'
import { Button, EmptyState, ErrorState, Skeleton } from '@/shared/components'
import { foldEntries } from '@/shared/components/activity/foldEntries'
import { useNow } from '@/shared/hooks/ui/useNow'
import { useOfflineReason } from '@/shared/hooks/ui/useOfflineReason'
import { ActivityEntry } from './ActivityEntry'
import { FieldHistoryDialog, type ShownField } from './FieldHistoryDialog'
import { useActivityLog } from './useActivityLog'

interface ActivityListProps {
  projectId: string
  /** Another one needs a list of its own, with a `key`. */
  filter: ActivityFilter
  /** Shows all changes; missing where they are shown already. */
  onShowAll: (() => void) | undefined
}

export function ActivityList({ projectId, filter, onShowAll }: ActivityListProps) {
  const { t } = useTranslation()
  const offline = useOfflineReason()
  const now = useNow()
  const [shown, setShown] = useState<ShownField | null>(null)
  const { entries, isLoading, isError, refetch, hasMore, more } = useActivityLog(projectId, filter)
  return (
    <>
      {isError ? (
        <ErrorState
          title={t('activityFeed.failed', 'Failed to load activity log')}
          description={offline}
          primaryAction={{ label: t('ui.tryAgain', 'Try again'), onClick: () => void refetch() }}
        />
      ) : isLoading ? (
        <Skeleton className="activity-loading" />
      ) : entries.length ? (
        <ol className="ui-card" aria-label={t('activityFeed.title', 'Activity')}>
          {foldEntries(entries).map((entry) => (
            <ActivityEntry key={entry.id} entry={entry} now={now} onShowHistory={setShown} />
          ))}
        </ol>
      ) : onShowAll ? (
        <EmptyState
          illustration="list"
          title={t('activityFeed.none.title', 'No such changes')}
          action={{ label: t('activityFeed.none.all', 'Show all changes'), onClick: onShowAll }}
        />
      ) : (
        <EmptyState
          illustration="list"
          title={t('activityFeed.empty.title', 'Nothing has happened yet')}
          description={t('activityFeed.empty.text', 'Changes of the project and of its members appear here.')}
        />
      )}
      {hasMore && (
        <Button variant="quiet" busy={more.isLoading} onClick={() => more.mutate()}>
          {t('activityFeed.more', 'Show more')}
        </Button>
      )}
      {more.isError && (
        <p role="alert" className="text-error">
          {t('activityFeed.moreFailed', 'Failed to load more activity')}
        </p>
      )}
      {shown && <FieldHistoryDialog projectId={projectId} shown={shown} onClose={() => setShown(null)} />}
    </>
  )
}
