/*
 * Shows the requests panel while `requests` in the talk store holds a place, and hands that place
 * on. This component keeps no state of its own, so closing goes through the store too.
 */
import { Suspense } from 'react'
import { useStore } from 'zustand'
import { closeTalk, talkState } from '@/shared/services/talkState'
import { lazyWithRetry } from '@/shared/utils/lazyWithRetry'
import { router } from '../routes/AppRoutes'

const RequestsPanel = lazyWithRetry(async () => ({
  default: (await import('@/features/chat')).RequestsPanel,
}))

export default function RequestsPanelContainer() {
  const place = useStore(talkState, ({ requests }) => requests)
  return (
    place && (
      <Suspense fallback={null}>
        <RequestsPanel place={place} onClose={closeTalk} onGo={(route) => void router.navigate(route)} />
      </Suspense>
    )
  )
}
