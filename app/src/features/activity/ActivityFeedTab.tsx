import { useState } from 'react'
import { useProjectAccess } from '@/core/collab'
import { useTranslation } from '@/i18n'
import { Button, EmptyState, ErrorState, Skeleton } from '@/shared/components'
import { foldEntries } from '@/shared/components/activity/foldEntries'
import type { ProjectTabProps } from '@/shared/contexts/registries'
import { useNow } from '@/shared/hooks/ui/useNow'
import { useOfflineReason } from '@/shared/hooks/ui/useOfflineReason'
import { ActivityEntry } from './ActivityEntry'
import { ActivityFilters } from './ActivityFilters'
import { noChoice, toFilter } from './activityFilter'
import { FieldHistoryDialog, type ShownField } from './FieldHistoryDialog'
import { useActivityLog } from './useActivityLog'
import './ActivityFeedTab.css'

/** Who did what in a shared project. */
export default function ActivityFeedTab({ projectId }: ProjectTabProps) {
  const { t } = useTranslation()
  const { isShared } = useProjectAccess(projectId)
  if (!isShared) {
    return (
      <EmptyState
        title={t('activityFeed.alone.title', 'Only you plan this project')}
        description={t('activityFeed.alone.text', 'Once you share it, you see here who changed what.')}
      />
    )
  }
  return <Feed projectId={projectId} />
}

function Feed({ projectId }: ProjectTabProps) {
  const { t } = useTranslation()
  const offline = useOfflineReason()
  const now = useNow()
  const [choice, setChoice] = useState(noChoice)
  const [shown, setShown] = useState<ShownField | null>(null)
  const feed = useActivityLog(projectId, toFilter(choice))
  const { entries, isLoading, isError, hasMore, more } = feed
  const isFiltered = JSON.stringify(choice) !== JSON.stringify(noChoice)
  return (
    <section className="activity-feed">
      <ActivityFilters projectId={projectId} choice={choice} onChange={setChoice} />
      {isError ? (
        <ErrorState
          title={t('activityFeed.failed', 'Failed to load activity log')}
          description={offline}
          primaryAction={{ label: t('ui.tryAgain', 'Try again'), onClick: () => void feed.refetch() }}
        />
      ) : isLoading ? (
        <Skeleton className="activity-loading" />
      ) : entries.length ? (
        <ol className="ui-card" aria-label={t('activityFeed.title', 'Activity')}>
          {foldEntries(entries).map((entry) => (
            <ActivityEntry key={entry.id} entry={entry} now={now} onShowHistory={setShown} />
          ))}
        </ol>
      ) : isFiltered ? (
        <EmptyState
          illustration="list"
          title={t('activityFeed.none.title', 'No such changes')}
          action={{
            label: t('activityFeed.none.all', 'Show all changes'),
            onClick: () => setChoice(noChoice),
          }}
        />
      ) : (
        <EmptyState
          illustration="list"
          title={t('activityFeed.empty.title', 'Nothing has happened yet')}
          description={t('activityFeed.empty.text', 'Changes of the project and of its members appear here.')}
        />
      )}
      {hasMore && (
        <Button variant="quiet" busy={more === 'loading'} onClick={() => void feed.loadMore()}>
          {t('activityFeed.more', 'Show more')}
        </Button>
      )}
      {more === 'failed' && (
        <p role="alert" className="text-error">
          {t('activityFeed.moreFailed', 'Failed to load more activity')}
        </p>
      )}
      {shown && <FieldHistoryDialog projectId={projectId} shown={shown} onClose={() => setShown(null)} />}
    </section>
  )
}
