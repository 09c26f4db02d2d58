import { useState } from 'react'
import { useProjectAccess } from '@/core/collab'
import { nameOfMember, useProjectMembers } from '@/core/collab/projectMembers'
import { useTranslation } from '@/i18n'
import { Button, EmptyState, ErrorState, PersonAvatar, Select, Skeleton } from '@/shared/components'
import { ageText } from '@/shared/components/ageText'
import type { ProjectTabProps } from '@/shared/contexts/registries'
import { activityText, changedValues } from './activityText'
import { useActivityLog } from './useActivityLog'
import './ActivityFeedTab.css'

const everybody = 'all'

/** Who did what in a shared project. */
export default function ActivityFeedTab({ projectId }: ProjectTabProps) {
  const { t } = useTranslation()
  const { isShared } = useProjectAccess(projectId)
  if (!isShared)
    return (
      <EmptyState
        title={t('activityFeed.alone.title', 'Only you plan this project')}
        description={t('activityFeed.alone.text', 'Once you share it, you see here who changed what.')}
      />
    )
  return <Feed projectId={projectId} />
}

function Feed({ projectId }: ProjectTabProps) {
  const { t } = useTranslation()
  const [person, setPerson] = useState(everybody)
  const feed = useActivityLog(projectId, person === everybody ? undefined : person)
  const members = useProjectMembers(projectId).data ?? []
  const { entries, isLoading, isError, hasMore, more } = feed
  return (
    <section className="activity-feed">
      <Select
        className="activity-person"
        aria-label={t('activityFeed.person', 'Person')}
        value={person}
        onChange={setPerson}
        options={[
          { value: everybody, label: t('activityFeed.everybody', 'Everybody') },
          ...members.map((member) => ({
            value: member.uid,
            label: nameOfMember(member) ?? member.uid.slice(0, 8),
          })),
        ]}
      />
      {isError ? (
        <ErrorState
          title={t('activityFeed.failed', 'Failed to load activity log')}
          primaryAction={{ label: t('ui.tryAgain', 'Try again'), onClick: () => void feed.refetch() }}
        />
      ) : isLoading ? (
        <Skeleton className="activity-loading" />
      ) : entries.length ? (
        <ol className="ui-card" aria-label={t('activityFeed.title', 'Activity')}>
          {entries.map((entry) => {
            const name = entry.actor_name || t('sharing.people.unknown', 'Someone')
            const values = changedValues(t, entry)
            return (
              <li key={entry.id}>
                <PersonAvatar uid={entry.actor_uid} name={name} />
                <div>
                  <p>
                    <b>{name}</b> {activityText(t, entry)}
                  </p>
                  {values.length > 0 && (
                    <dl className="secondary">
                      {values.map(({ label, value }) => (
                        <div key={label}>
                          <dt>{label}</dt>
                          <dd>{value}</dd>
                        </div>
                      ))}
                    </dl>
                  )}
                </div>
                <time className="muted" dateTime={entry.created_at}>
                  {ageText(t, entry.created_at)}
                </time>
              </li>
            )
          })}
        </ol>
      ) : (
        <EmptyState
          illustration="list"
          title={t('activityFeed.empty.title', 'Nothing has happened yet')}
          description={t('activityFeed.empty.text', 'Changes of the gear list and of members appear here.')}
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
    </section>
  )
}
