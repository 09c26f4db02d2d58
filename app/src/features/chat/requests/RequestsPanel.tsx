import { useProjectAccess } from '@/core/collab'
import { useChangeRequests } from '@/core/collab/changeRequests'
import { useTranslation } from '@/i18n'
import { Drawer, EmptyState, ErrorState, Skeleton } from '@/shared/components'
import type { RequestsPlace } from '@/shared/services/talkState'
import { useUnsent } from '../useUnsent'
import { AskForChange } from './AskForChange'
import { RequestEntry } from './RequestEntry'
import './RequestsPanel.css'

interface RequestsPanelProps {
  place: RequestsPlace
  onClose: () => void
  onGo: (route: string) => void
}

/** Whoever may only read a project asks for changes here, and its editors answer. */
export function RequestsPanel({ place, onClose, onGo }: RequestsPanelProps) {
  const { projectId, itemId } = place
  const { t } = useTranslation()
  const { role } = useProjectAccess(projectId)
  const { requests, isLoading, isError, refetch } = useChangeRequests(projectId)
  const unsent = useUnsent('change-request', projectId, refetch)
  const groups = [
    {
      name: t('changeRequests.pending', 'Waiting for an answer'),
      members: requests.filter(({ status }) => status === 'pending'),
    },
    {
      name: t('changeRequests.answered', 'Answered'),
      members: requests.filter(({ status }) => status !== 'pending'),
    },
  ]
  const showItem = (id: string) => {
    onClose()
    onGo(`/project/${encodeURIComponent(projectId)}?tab=gear-list&focus=item:${encodeURIComponent(id)}`)
  }
  return (
    <Drawer
      isOpen
      className="requests-panel"
      width={400}
      title={t('changeRequests.title', 'Change requests')}
      onClose={onClose}
    >
      {role === 'viewer' && <AskForChange key={itemId} projectId={projectId} itemId={itemId} />}
      {unsent.map(({ id, title }) => (
        <p key={id} className="muted">
          {title} · {t('chat.unsent', 'Waits for a network')}
        </p>
      ))}
      {isError && (
        <ErrorState
          title={t('changeRequests.failed', 'The requests could not be loaded')}
          primaryAction={{ label: t('ui.tryAgain', 'Try again'), onClick: () => void refetch() }}
        />
      )}
      {isLoading && <Skeleton lines={3} />}
      {!isError && !isLoading && !requests.length && role !== 'viewer' && (
        <EmptyState
          title={t('changeRequests.empty.title', 'Nobody asks for a change')}
          description={t(
            'changeRequests.empty.text',
            'Whoever may only read this project can ask for changes. You find them here.',
          )}
        />
      )}
      {groups.map(
        ({ name, members }) =>
          members.length > 0 && (
            <section key={name} aria-label={name}>
              <h3>{name}</h3>
              <ul>
                {members.map((request) => (
                  <RequestEntry key={request.id} request={request} onShowItem={showItem} />
                ))}
              </ul>
            </section>
          ),
      )}
    </Drawer>
  )
}
