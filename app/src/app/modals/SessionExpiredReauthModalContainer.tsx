/*
 * Announces an ended session with a toast and opens the dialog for signing in only on request. The
 * toast's button publishes 'account:sign-in-again', which this component also listens to, so other
 * code can open the dialog in the same way.
 */
import { Suspense, useEffect, useState } from 'react'
import { askToSignOut } from '@/data/auth'
import { useTranslation } from '@/i18n'
import { useAuthContext } from '@/shared/contexts/appContexts'
import { eventBus } from '@/shared/services/eventBus'
import { showToast } from '@/shared/services/showToast'
import { isPublicRoute } from '@/shared/utils/isPublicRoute'
import { lazyWithRetry } from '@/shared/utils/lazyWithRetry'
import { router } from '../routes/AppRoutes'

const ReauthDialog = lazyWithRetry(async () => ({
  default: (await import('@/features/account')).ReauthDialog,
}))

/** Says quietly that a session has ended: somebody may be in the middle of a word. Their data is here. */
export default function SessionExpiredReauthModalContainer() {
  const { t } = useTranslation()
  const { status } = useAuthContext().auth
  const isExpired = status === 'expired'
  const [isOpen, setIsOpen] = useState(false)
  useEffect(() => eventBus.subscribe('account:sign-in-again', () => setIsOpen(true)), [])
  useEffect(() => {
    // Closes the dialog when the status leaves 'expired', as after signing in. The effect runs
    // only when `isExpired` or `t` changes, so a dialog opened by the event under another status
    // isn't shut at once.
    if (!isExpired) return setIsOpen(false)
    // Public pages get no toast, but the event still opens the dialog there.
    if (isPublicRoute(location.pathname)) return
    showToast({
      topic: 'session-expired',
      type: 'warning',
      duration: 12_000,
      message: t(
        'account.reauth.ended',
        'Your session has ended. What you edit stays on this device until you sign in again.',
      ),
      action: {
        label: t('account.reauth.title', 'Sign in again'),
        onClick: () => eventBus.publish('account:sign-in-again'),
      },
    })
  }, [isExpired, t])
  // The server may refuse a session whose end this device hasn't seen yet.
  if (!isOpen || status === 'signedOut') return null
  const close = () => setIsOpen(false)
  return (
    <Suspense fallback={null}>
      <ReauthDialog
        onClose={close}
        onForgotten={() => {
          // The dialog would otherwise stay over the page that opens next, since this container
          // outlives the navigation.
          close()
          void router.navigate('/forgot-password')
        }}
        onSignOut={() => {
          close()
          askToSignOut()
        }}
      />
    </Suspense>
  )
}
