/*
 * Shows the notification panel while a shared store says that it is open, and loads its code only
 * then. Closing goes through the same store, and links go to the router.
 */
import { Suspense } from 'react'
import { useStore } from 'zustand'
import { closeNotifications, notificationState } from '@/shared/services/notificationState'
import { lazyWithRetry } from '@/shared/utils/lazyWithRetry'
import { router } from '../routes/AppRoutes'

const NotificationPanel = lazyWithRetry(async () => ({
  default: (await import('@/features/notifications')).NotificationPanel,
}))

export default function NotificationPanelContainer() {
  // The selector keeps changes to other fields from rendering this again.
  const isOpen = useStore(notificationState, (state) => state.isOpen)
  return (
    isOpen && (
      <Suspense fallback={null}>
        <NotificationPanel onClose={closeNotifications} onGo={(route) => void router.navigate(route)} />
      </Suspense>
    )
  )
}
