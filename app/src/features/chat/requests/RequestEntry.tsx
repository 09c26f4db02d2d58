import { Check, ListChecks, X } from 'lucide-react'
import { getProjectAccess } from '@/core/collab'
import { askCollab } from '@/core/collab/askCollab'
import { refreshChangeRequests } from '@/core/collab/changeRequests'
import { useGearItem } from '@/core/projects'
import { useMutation } from '@/core/query'
import {
  answerChangeRequest,
  type ChangeRequest,
  type ChangeRequestAnswer,
} from '@/data/collab/changeRequests'
import { type Translate, useTranslation } from '@/i18n'
import { Badge, Button } from '@/shared/components'
import { ageText } from '@/shared/components/ageText'
import { sharingError } from '@/shared/components/collab/sharingError'
import { useNow } from '@/shared/hooks/ui/useNow'
import { useOfflineReason } from '@/shared/hooks/ui/useOfflineReason'
import { showToast } from '@/shared/services/showToast'
import { keepFocus } from '@/shared/utils/focusable'
import { useTalkPeople } from '../useTalkPeople'

interface RequestEntryProps {
  request: ChangeRequest
  onShowItem: (itemId: string) => void
}

/** One request. Approving it changes no gear: that is up to whoever approves. */
export function RequestEntry({ request, onShowItem }: RequestEntryProps) {
  const { id, project_id: projectId, user_id, title, content, item_id, status, resolved_by } = request
  const { t } = useTranslation()
  const now = useNow()
  const disabledReason = useOfflineReason()
  const { user, nameOf } = useTalkPeople(projectId)
  const item = useGearItem(projectId, item_id ?? '')
  const { mutate, running } = useMutation({
    mutationFn: async (answer: ChangeRequestAnswer) => {
      keepFocus(document.activeElement)
      const isFirst = await askCollab((client) => answerChangeRequest(client, id, answer))
      return { answer, isFirst }
    },
    onSuccess({ answer, isFirst }) {
      refreshChangeRequests()
      if (!isFirst) {
        showToast({
          message: t('changeRequests.late', 'Somebody else has answered “{title}” already', { title }),
        })
      } else if (answer === 'approved' && item) onShowItem(item.id)
    },
    onError: (error) => showToast({ type: 'error', message: sharingError(t, error) }),
  })
  return (
    <li>
      <span className="line">
        <b>{title}</b>
        {status !== 'pending' && (
          <Badge tone={status === 'approved' ? 'success' : undefined}>{answerText(t, status)}</Badge>
        )}
      </span>
      {content && <p>{content}</p>}
      <small className="muted">
        {[
          user_id === user?.uid ? t('chat.you', 'You') : nameOf(user_id),
          ageText(t, request.created_at, now),
          resolved_by && t('changeRequests.by', 'answered by {name}', { name: nameOf(resolved_by) }),
        ]
          .filter(Boolean)
          .join(' · ')}
      </small>
      {item && (
        <Button variant="link" icon={ListChecks} onClick={() => onShowItem(item.id)}>
          {item.name}
        </Button>
      )}
      {status === 'pending' && getProjectAccess(projectId).canEdit && (
        <span className="line">
          <Button
            data-careful
            size="sm"
            icon={Check}
            busy={running === 'approved'}
            disabledReason={disabledReason}
            onClick={() => mutate('approved')}
          >
            {t('changeRequests.approve', 'Approve')}
          </Button>
          <Button
            data-careful
            size="sm"
            icon={X}
            busy={running === 'declined'}
            disabledReason={disabledReason}
            onClick={() => mutate('declined')}
          >
            {t('changeRequests.decline', 'Decline')}
          </Button>
        </span>
      )}
    </li>
  )
}

const answerText = (t: Translate, answer: ChangeRequestAnswer) =>
  answer === 'approved' ? t('changeRequests.approved', 'Approved') : t('changeRequests.declined', 'Declined')
