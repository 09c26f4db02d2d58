import { ClipboardPen } from 'lucide-react'
import { useEffect } from 'react'
import { useSearchParams } from 'react-router'
import { useProjectAccess } from '@/core/collab'
import { useChangeRequests } from '@/core/collab/changeRequests'
import { useTranslation } from '@/i18n'
import { Button, Notice } from '@/shared/components'
import { openChat } from '@/shared/services/chatState'
import { openRequests } from '@/shared/services/talkState'

/** Tells owner and editors of a shared project that somebody asks for a change, until all have their answer. */
export function RequestsNotice({ projectId }: { projectId: string }) {
  const { t, tPlural } = useTranslation()
  const { waiting } = useChangeRequests(projectId)
  if (!waiting) return null
  return (
    <Notice
      className="m-4 mb-0"
      title={tPlural('changeRequests.waiting', waiting, {
        one: '{count} change request',
        other: '{count} change requests',
      })}
      actions={
        <Button size="sm" icon={ClipboardPen} onClick={() => openRequests({ projectId })}>
          {t('changeRequests.answer', 'Answer')}
        </Button>
      }
    />
  )
}

/** News of a change request or of the chat lead there. Draws nothing. */
export function NewsLink({ projectId }: { projectId: string }) {
  const { isShared } = useProjectAccess(projectId)
  const [parameters, setParameters] = useSearchParams()
  const wanted = isShared ? ['request', 'chat'].find((name) => parameters.has(name)) : undefined
  useEffect(() => {
    if (!wanted) return
    setParameters(
      (before) => {
        before.delete(wanted)
        return before
      },
      { replace: true },
    )
    if (wanted === 'chat') openChat(projectId)
    else openRequests({ projectId })
  }, [wanted, projectId, setParameters])
  return null
}
