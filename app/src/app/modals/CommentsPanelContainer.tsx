import { Suspense } from 'react'
import { useStore } from 'zustand'
import { closeTalk, talkState } from '@/shared/services/talkState'
import { lazyWithRetry } from '@/shared/utils/lazyWithRetry'

const CommentsPanel = lazyWithRetry(async () => ({
  default: (await import('@/features/chat')).CommentsPanel,
}))

export default function CommentsPanelContainer() {
  const place = useStore(talkState, ({ comments }) => comments)
  return (
    place && (
      <Suspense fallback={null}>
        <CommentsPanel place={place} onClose={closeTalk} />
      </Suspense>
    )
  )
}
