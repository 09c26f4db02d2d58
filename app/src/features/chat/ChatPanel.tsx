/*
 * Shows the chat of one project in a drawer: who takes part, the messages and a field to write in.
 * Messages come from useMessages, and what is written goes either straight to the server or into
 * the side effect queue, both by way of toMessage. While the panel is open and the page visible,
 * new messages are marked as read.
 */
import { useEffect, useEffectEvent, useRef } from 'react'
import { askCollab } from '@/core/collab/askCollab'
import { sendMessage, type UnsentMessage } from '@/data/collab/chat/chatMessages'
import { enqueueSideEffect } from '@/data/sync/side-effects/queue'
import { useTranslation } from '@/i18n'
import { Drawer, ErrorState, Skeleton } from '@/shared/components'
import { Composer, type Waiting } from './Composer'
import { markRead } from './followMessages'
import { MessageList } from './MessageList'
import { participantLine } from './participantLine'
import { useMessages } from './useMessages'
import { useTalkPeople } from './useTalkPeople'
import { useUnsent } from './useUnsent'
import './ChatPanel.css'

interface ChatPanelProps {
  projectId: string
  onClose: () => void
}

/** Members of a shared project write to each other. */
export function ChatPanel({ projectId, onClose }: ChatPanelProps) {
  const { t } = useTranslation()
  const { user, isLoading, profiles, names, offered, nameOf, photoOf, calledIn } = useTalkPeople(projectId)
  const talk = useMessages(projectId)
  const field = useRef<HTMLTextAreaElement>(null)
  // Uses the same name, 'chat-message', under which the queue below files its messages; the two
  // have to stay alike. It is also given the refetch of the talk.
  const unsent = useUnsent('chat-message', projectId, talk.refetch)

  // Undefined while there are no messages. The effect below hangs on this value, so it runs again
  // when the last message has another time, not on each render.
  const newest = talk.messages.at(-1)?.created_at
  // As an effect event it reads the messages and project of the latest render without being a
  // dependency of the effect. A hidden tab marks nothing, since nobody is looking at it.
  const noteRead = useEffectEvent(() => {
    if (document.visibilityState === 'visible') markRead(projectId, talk.messages)
  })
  useEffect(() => {
    if (!newest) return
    // One function is kept for both adding and removing the listener; removal finds it only by the
    // same reference. The direct call covers a page that is visible now, and the listener covers a
    // return to the tab later.
    const note = () => noteRead()
    note()
    document.addEventListener('visibilitychange', note)
    return () => document.removeEventListener('visibilitychange', note)
  }, [newest])

  // Sending and queueing share this, so a message has the same shape and id on both ways. Who is
  // mentioned is worked out from the text at that moment, which is why it is asynchronous.
  const toMessage = async ({ id, text }: Waiting): Promise<UnsentMessage> => ({
    id,
    projectId,
    text,
    mentioned: await calledIn(text),
  })

  return (
    <Drawer
      isOpen
      className="chat-panel"
      width={400}
      title={t('chat.title', 'Chat')}
      initialFocus={field}
      onClose={onClose}
    >
      <p className="chat-people muted clip">
        {/* Without the writers of messages: some of them have left, and read nothing here. */}
        {participantLine(t, { messages: [], memberMap: profiles, user, profiles, isLoading })}
      </p>
      {talk.isError ? (
        <ErrorState
          title={t('chat.failed', 'The messages could not be loaded')}
          primaryAction={{ label: t('ui.tryAgain', 'Try again'), onClick: () => void talk.refetch() }}
        />
      ) : talk.isLoading ? (
        <Skeleton className="chat-loading" />
      ) : (
        <MessageList {...talk} uid={user?.uid} names={names} nameOf={nameOf} photoOf={photoOf} />
      )}
      <Composer
        fieldRef={field}
        projectId={projectId}
        label={t('chat.write', 'Message')}
        names={offered}
        unsent={unsent}
        send={async (text) => {
          // The message joins the list only after the server call has resolved. If that call
          // fails, add is not reached and the rejection goes to the Composer. The queue below also
          // notes the time of writing, as a queued message may leave later, and uses the id of the
          // text as its client token.
          const message = await toMessage(text)
          talk.add([await askCollab((client) => sendMessage(client, message))])
        }}
        queue={async (text) =>
          enqueueSideEffect(
            'chat-message',
            { ...(await toMessage(text)), writtenAt: Date.now() },
            { clientToken: text.id },
          )
        }
      />
    </Drawer>
  )
}
