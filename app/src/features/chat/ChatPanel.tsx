import { useEffect } from 'react'
import { nameOfMember, useProjectMembers } from '@/core/collab/projectMembers'
import { useTranslation } from '@/i18n'
import { Drawer, ErrorState, Skeleton } from '@/shared/components'
import { useAuthContext } from '@/shared/contexts/appContexts'
import { Composer } from './Composer'
import { markRead } from './followMessages'
import { MessageList } from './MessageList'
import { chatName, participantLine } from './participantLine'
import { useMessages } from './useMessages'
import './ChatPanel.css'

interface ChatPanelProps {
  projectId: string
  onClose: () => void
}

/** Members of a shared project write to each other. */
export function ChatPanel({ projectId, onClose }: ChatPanelProps) {
  const { t } = useTranslation()
  const user = useAuthContext().auth.user ?? null
  const people = useProjectMembers(projectId)
  const members = people.data ?? []
  const talk = useMessages(projectId)
  const { refetch } = talk
  const profiles = Object.fromEntries(members.map((member) => [member.uid, member]))
  const names = members.flatMap((member) => nameOfMember(member) ?? [])

  const newest = talk.messages.at(-1)?.created_at
  useEffect(() => {
    if (!newest) return
    const note = () => {
      if (document.visibilityState === 'visible') markRead(projectId, newest)
    }
    note()
    document.addEventListener('visibilitychange', note)
    return () => document.removeEventListener('visibilitychange', note)
  }, [projectId, newest])

  return (
    <Drawer isOpen className="chat-panel" width={400} title={t('chat.title', 'Chat')} onClose={onClose}>
      <p className="chat-people muted clip">
        {participantLine(t, {
          messages: talk.messages,
          memberMap: profiles,
          user,
          profiles,
          isLoading: people.isLoading,
        })}
      </p>
      {talk.isError ? (
        <ErrorState
          title={t('chat.failed', 'The messages could not be loaded')}
          primaryAction={{ label: t('ui.tryAgain', 'Try again'), onClick: () => void talk.refetch() }}
        />
      ) : talk.isLoading ? (
        <Skeleton className="chat-loading" />
      ) : (
        <MessageList
          {...talk}
          uid={user?.uid}
          names={names}
          nameOf={(uid) => chatName(uid, { user, profiles })}
          photoOf={(uid) => profiles[uid]?.photoURL}
        />
      )}
      <Composer
        projectId={projectId}
        names={members.flatMap((member) => (member.uid === user?.uid ? [] : (nameOfMember(member) ?? [])))}
        onSent={(message) => talk.add([message])}
        onLeft={refetch}
      />
    </Drawer>
  )
}
