import { MessageSquare } from 'lucide-react'
import { useStore } from 'zustand'
import { useProjectAccess } from '@/core/collab'
import { useTranslation } from '@/i18n'
import { IconButton } from '@/shared/components'
import { chatState, openChat } from '@/shared/services/chatState'
import './ChatButton.css'

const mostCounted = 49

interface ChatButtonProps {
  projectId: string
  /** Shows the button only while something is unread: the project's menu has it, too. */
  isCompact?: boolean
}

/** Opens what the members of a shared project write to each other, and counts what is new. */
export function ChatButton({ projectId, isCompact = false }: ChatButtonProps) {
  const { t, tPlural } = useTranslation()
  const { isShared } = useProjectAccess(projectId)
  const unread = useStore(chatState, (state) => state.unread[projectId] ?? 0)
  if (!isShared || (isCompact && !unread)) return null
  return (
    <IconButton
      icon={MessageSquare}
      className="chat-button"
      label={
        unread
          ? tPlural('chat.unread', unread, { one: 'Chat, {count} unread', other: 'Chat, {count} unread' })
          : t('chat.title', 'Chat')
      }
      badge={unread > 0 && <b className="chat-count">{unread > mostCounted ? `${mostCounted}+` : unread}</b>}
      onClick={() => openChat(projectId)}
    />
  )
}
