/*
 * Draws the activity that `useOwnActivity` has loaded so far, folded by `foldEntries`, with a
 * button for the next page. The states are tested in a fixed order: failure, still loading,
 * nothing found, then the list. A later page that fails leaves the list in place and adds an alert
 * below it.
 */
import type { OwnActivityFilter } from '@/data/collab/activity/ownActivity'
import { useTranslation } from '@/i18n'
import { Button, EmptyState, ErrorState, Skeleton } from '@/shared/components'
import { activityText } from '@/shared/components/activity/activityText'
import { foldEntries } from '@/shared/components/activity/foldEntries'
import { ageText } from '@/shared/components/ageText'
import { useNow } from '@/shared/hooks/ui/useNow'
import { useOfflineReason } from '@/shared/hooks/ui/useOfflineReason'
import { useOwnActivity } from './useOwnActivity'

interface OwnActivityListProps {
  uid: string
  /** Another one needs a list of its own, with a `key`. */
  filter: OwnActivityFilter
}

export function OwnActivityList({ uid, filter }: OwnActivityListProps) {
  const { t } = useTranslation()
  const offline = useOfflineReason()
  // One moment for the whole list, so the ages of all rows are measured from the same point.
  const now = useNow()
  const { entries, hasMore, isError, refetch, more } = useOwnActivity(uid, filter)
  // The hook reports an error just while it has no data. A refetch that fails with entries on the
  // screen does not replace them.
  if (isError) {
    return (
      <ErrorState
        title={t('activityFeed.failed', 'Failed to load activity log')}
        description={offline}
        primaryAction={{ label: t('ui.tryAgain', 'Try again'), onClick: () => void refetch() }}
      />
    )
  }
  // Undefined means that the first page has not arrived. An empty array is an answer and goes on
  // to the next test.
  if (!entries) {
    return (
      <div role="status">
        <p className="muted">{t('account.activity.loading', 'Loading activity...')}</p>
        <Skeleton lines={5} />
      </div>
    )
  }
  if (!entries.length) {
    return (
      <EmptyState illustration="list" title={t('account.activity.none', 'No activity in this time range')} />
    )
  }
  // A project name has two special values below: null is a project that the person has left, and
  // an empty string is one without a title. Null has to be tested first, because `||` alone would
  // call both untitled.
  return (
    <>
      <ol className="ui-card" aria-labelledby="own-activity">
        {foldEntries(entries).map((entry) => (
          <li key={entry.id}>
            <p>
              <span className="muted">{entry.actor_name}</span> {activityText(t, entry)}
            </p>
            <small className="muted">
              {entry.project_name === null
                ? t('account.activity.left', 'A project that you have left')
                : entry.project_name || t('project.untitled', 'Untitled project')}
            </small>
            <time className="muted" dateTime={entry.created_at}>
              {ageText(t, entry.created_at, now)}
            </time>
          </li>
        ))}
      </ol>
      {hasMore && (
        <Button variant="quiet" busy={more.isLoading} onClick={() => more.mutate()}>
          {t('account.activity.more', 'Load more')}
        </Button>
      )}
      {more.isError && (
        <p role="alert" className="text-error">
          {t('activityFeed.moreFailed', 'Failed to load more activity')}
        </p>
      )}
    </>
  )
}
