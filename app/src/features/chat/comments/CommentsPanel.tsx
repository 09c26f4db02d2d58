import { Check, ClipboardPen, RotateCcw } from 'lucide-react'
import { useRef } from 'react'
import { useProjectAccess } from '@/core/collab'
import { askCollab } from '@/core/collab/askCollab'
import { refreshComments, useProjectComments } from '@/core/collab/projectComments'
import { useMutation } from '@/core/query'
import { sendComment, settleThreads, type UnsentComment } from '@/data/collab/comments/comments'
import { byAge, threadsAt } from '@/data/collab/comments/threads'
import { enqueueSideEffect } from '@/data/sync/side-effects/queue'
import { useTranslation } from '@/i18n'
import { Button, Drawer, EmptyState, ErrorState, Skeleton } from '@/shared/components'
import { sharingError } from '@/shared/components/collab/sharingError'
import { Fold } from '@/shared/components/Fold'
import { useOfflineReason } from '@/shared/hooks/ui/useOfflineReason'
import { showToast } from '@/shared/services/showToast'
import { type CommentPlace, openRequests } from '@/shared/services/talkState'
import { keepFocus } from '@/shared/utils/focusable'
import { Composer, type Waiting } from '../Composer'
import { MessageLines } from '../MessageLines'
import { useTalkPeople } from '../useTalkPeople'
import { useUnsent } from '../useUnsent'
import '../ChatPanel.css'

interface CommentsPanelProps {
  place: CommentPlace
  onClose: () => void
}

/** Members of a shared project write about a row or a category of its gear list, until the matter is settled. */
export function CommentsPanel({ place, onClose }: CommentsPanelProps) {
  const { projectId, ids, name, isItem } = place
  const { t, tPlural } = useTranslation()
  const { role } = useProjectAccess(projectId)
  const { user, names, offered, nameOf, photoOf, calledIn } = useTalkPeople(projectId)
  const { comments, isLoading, isError, refetch } = useProjectComments(projectId)
  const field = useRef<HTMLTextAreaElement>(null)
  const unsent = useUnsent('project-comment', projectId, refetch)
  const threads = threadsAt(comments, ids)
  const open = threads.filter(({ isSettled }) => !isSettled)
  const settled = threads.filter(({ isSettled }) => isSettled)
  const [placeId = ''] = ids
  const lines = { uid: user?.uid, names, nameOf, photoOf }

  const settle = useMutation({
    mutationFn: ({ threadIds, isSettled }: { threadIds: readonly string[]; isSettled: boolean }) => {
      keepFocus(document.activeElement)
      return askCollab((client) => settleThreads(client, threadIds, isSettled))
    },
    onSuccess: () => refreshComments(projectId),
    onError: (error) => showToast({ type: 'error', message: sharingError(t, error) }),
  })
  const disabledReason = useOfflineReason()

  /** Whatever is written while a thread is open answers it. */
  const toComment = async ({ id, text }: Waiting): Promise<UnsentComment> => ({
    id,
    projectId,
    placeId,
    placeName: name,
    threadId: open[0]?.id ?? null,
    text,
    mentioned: await calledIn(text),
  })

  return (
    <Drawer
      isOpen
      className="chat-panel"
      width={400}
      title={t('comments.about', 'Comments on {name}', { name })}
      initialFocus={field}
      onClose={onClose}
    >
      {isError ? (
        <ErrorState
          title={t('comments.failed', 'The comments could not be loaded')}
          primaryAction={{ label: t('ui.tryAgain', 'Try again'), onClick: () => void refetch() }}
        />
      ) : isLoading ? (
        <Skeleton className="chat-loading" />
      ) : (
        <div className="chat-talk" aria-live="polite">
          <div>
            {settled.length > 0 && (
              <Fold
                title={tPlural('comments.settledCount', settled.length, {
                  one: '{count} settled',
                  other: '{count} settled',
                })}
              >
                {settled.map((thread) => (
                  <div key={thread.id} className="chat-thread">
                    <MessageLines
                      {...lines}
                      messages={thread.comments}
                      label={t('comments.settled', 'Settled comments')}
                    />
                    <Button
                      size="sm"
                      variant="quiet"
                      icon={RotateCcw}
                      disabledReason={disabledReason}
                      onClick={() => settle.mutate({ threadIds: [thread.id], isSettled: false })}
                    >
                      {t('comments.reopen', 'Open again')}
                    </Button>
                  </div>
                ))}
              </Fold>
            )}
            {open.length > 0 ? (
              <div className="chat-thread">
                <MessageLines
                  {...lines}
                  // Two people who begin at once, or offline, begin two threads: they read as one.
                  messages={open.flatMap((thread) => thread.comments).sort(byAge)}
                  label={t('comments.title', 'Comments')}
                />
                <Button
                  size="sm"
                  icon={Check}
                  busy={settle.isLoading}
                  disabledReason={disabledReason}
                  onClick={() => settle.mutate({ threadIds: open.map(({ id }) => id), isSettled: true })}
                >
                  {t('comments.settle', 'Mark as settled')}
                </Button>
              </div>
            ) : (
              !settled.length && (
                <EmptyState
                  title={t('comments.empty.title', 'Nobody has written about this')}
                  description={t(
                    'comments.empty.text',
                    'Everybody who plans this project reads it. It is never printed.',
                  )}
                />
              )
            )}
          </div>
        </div>
      )}
      {isItem && role === 'viewer' && (
        <Button
          variant="quiet"
          icon={ClipboardPen}
          className="chat-ask"
          onClick={() => openRequests({ projectId, itemId: placeId })}
        >
          {t('changeRequests.ask', 'Ask for a change')}
        </Button>
      )}
      <Composer
        key={placeId}
        fieldRef={field}
        projectId={projectId}
        placeId={placeId}
        label={t('comments.write', 'Comment')}
        names={offered}
        unsent={unsent.filter((comment) => ids.includes(comment.placeId))}
        send={async (text) => {
          const comment = await toComment(text)
          await askCollab((client) => sendComment(client, comment))
          await refetch()
        }}
        queue={async (text) =>
          enqueueSideEffect(
            'project-comment',
            { ...(await toComment(text)), writtenAt: Date.now() },
            { clientToken: text.id },
          )
        }
      />
    </Drawer>
  )
}
