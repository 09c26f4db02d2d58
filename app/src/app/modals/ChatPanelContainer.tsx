import { Suspense } from 'react'
import { useStore } from 'zustand'
import { chatState, closeChat } from '@/shared/services/chatState'
import { lazyWithRetry } from '@/shared/utils/lazyWithRetry'

const ChatPanel = lazyWithRetry(async () => ({ default: (await import('@/features/chat')).ChatPanel }))

export default function ChatPanelContainer() {
  const projectId = useStore(chatState, ({ openProjectId }) => openProjectId)
  return (
    projectId && (
      <Suspense fallback={null}>
        <ChatPanel key={projectId} projectId={projectId} onClose={closeChat} />
      </Suspense>
    )
  )
}
