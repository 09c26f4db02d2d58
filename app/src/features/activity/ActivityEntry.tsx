import { History } from 'lucide-react'
import { useTranslation } from '@/i18n'
import { PersonAvatar } from '@/shared/components'
import { activityText, changedValues } from '@/shared/components/activity/activityText'
import type { FeedLine } from '@/shared/components/activity/foldEntries'
import { ageText } from '@/shared/components/ageText'
import type { ShownField } from './FieldHistoryDialog'

interface ActivityEntryProps {
  entry: FeedLine
  now: number
  onShowHistory: (field: ShownField) => void
}

/** Who did what, and what the changed fields held before. */
export function ActivityEntry({ entry, now, onShowHistory }: ActivityEntryProps) {
  const { t } = useTranslation()
  const name = entry.actor_name || t('sharing.people.unknown', 'Someone')
  const minutesBefore = entry.details?.minutesBefore ?? 0
  const age = ageText(t, new Date(Date.parse(entry.created_at) - minutesBefore * 60_000).toISOString(), now)
  const more = /^\+(\d+)/.exec(entry.details?.summary ?? '')?.[1]
  return (
    <li>
      <PersonAvatar uid={entry.actor_uid} name={name} />
      <div>
        <p>
          <b>{name}</b> {activityText(t, entry)}
        </p>
        {entry.names.length > 1 && <p className="secondary">{entry.names.join(', ')}</p>}
        {changedValues(t, entry).map(({ field, label, value, path }) => (
          <button
            key={field}
            type="button"
            className="activity-change secondary"
            title={t('activityFeed.history.show', 'Show what stood there before')}
            onClick={() =>
              onShowHistory({
                path,
                field,
                label,
                name: entry.target_type === field ? '' : entry.target_label,
              })
            }
          >
            <span>{label}</span>
            <span>{value}</span>
            <History size={14} strokeWidth={1.75} aria-hidden="true" />
          </button>
        ))}
        {more && <p className="muted">{t('activityFeed.moreFields', 'and {count} more', { count: more })}</p>}
      </div>
      <time className="muted" dateTime={entry.created_at}>
        {minutesBefore ? t('activityFeed.offline', 'offline, {age}', { age }) : age}
      </time>
    </li>
  )
}
