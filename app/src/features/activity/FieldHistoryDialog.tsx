import { askCollab } from '@/core/collab/askCollab'
import { useQuery } from '@/core/query'
import { fetchRevisions } from '@/data/collab/activity/editHistoryService'
import { readStoredValue } from '@/data/collab/activity/storedValue'
import { useTranslation } from '@/i18n'
import { Button, Dialog, EmptyState, ErrorState, PersonAvatar, Skeleton } from '@/shared/components'
import { changeText } from '@/shared/components/activity/activityText'
import { ageText } from '@/shared/components/ageText'
import { useOfflineReason } from '@/shared/hooks/ui/useOfflineReason'

export interface ShownField {
  /** The path by which the history knows the field. */
  path: string
  /** The field as entries name it, such as "quantity". */
  field: string
  label: string
  /** The name of the row in which the field stands. */
  name: string | null
}

interface FieldHistoryDialogProps {
  projectId: string
  shown: ShownField
  onClose: () => void
}

/** What one field of a shared project held, and who changed it. */
export function FieldHistoryDialog({ projectId, shown, onClose }: FieldHistoryDialogProps) {
  const { t } = useTranslation()
  const offline = useOfflineReason()
  const { path, field, label, name } = shown
  const { data, isLoading, isError, refetch } = useQuery({
    queryKey: ['field-history', projectId, path],
    queryFn: () => askCollab((client) => fetchRevisions(client, projectId, path)),
    staleTime: 0,
  })
  return (
    <Dialog
      isOpen
      onClose={onClose}
      title={[name, label].filter(Boolean).join(', ')}
      description={t('activityFeed.history.title', 'What stood there in the last 90 days')}
      actions={<Button onClick={onClose}>{t('ui.close', 'Close')}</Button>}
    >
      {isLoading ? (
        <Skeleton className="activity-loading" />
      ) : isError && !data ? (
        <ErrorState
          title={t('activityFeed.history.failed', 'The history could not be loaded')}
          description={offline}
          primaryAction={{ label: t('ui.tryAgain', 'Try again'), onClick: () => void refetch() }}
        />
      ) : data?.length ? (
        <ol className="field-history">
          {data.map((revision) => {
            const person = revision.actor_name || t('sharing.people.unknown', 'Someone')
            return (
              <li key={revision.id}>
                <PersonAvatar uid={revision.actor_uid} name={person} />
                <div>
                  <p>
                    {changeText(
                      t,
                      field,
                      readStoredValue(revision.old_value),
                      readStoredValue(revision.new_value),
                    )}
                  </p>
                  <p className="muted">
                    {person} · {ageText(t, revision.created_at)}
                  </p>
                </div>
              </li>
            )
          })}
        </ol>
      ) : (
        <EmptyState
          title={t('activityFeed.diff.empty', 'No additional details.')}
          description={t('activityFeed.history.empty', 'What was changed so long ago is no longer known.')}
        />
      )}
    </Dialog>
  )
}
