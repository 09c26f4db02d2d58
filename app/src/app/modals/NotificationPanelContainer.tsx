import { lazy, Suspense } from 'react'
import { useStore } from 'zustand'
import { closeNotifications, notificationState } from '@/shared/services/notificationState'
import { router } from '../routes/AppRoutes'

const NotificationPanel = lazy(async () => ({
  default: (await import('@/features/notifications')).NotificationPanel,
}))

export default function NotificationPanelContainer() {
  const isOpen = useStore(notificationState, (state) => state.isOpen)
  return (
    isOpen && (
      <Suspense fallback={null}>
        <NotificationPanel onClose={closeNotifications} onGo={(route) => void router.navigate(route)} />
      </Suspense>
    )
  )
}
