/*
 * Mounts the expiry warning only for somebody who is signed in and has a uid. It gets no props, so
 * when to appear is left to the warning itself.
 */
import { Suspense } from 'react'
import { useAuthContext } from '@/shared/contexts/appContexts'
import { lazyWithRetry } from '@/shared/utils/lazyWithRetry'

const SessionExpirationWarning = lazyWithRetry(async () => ({
  default: (await import('@/features/account')).SessionExpirationWarning,
}))

export default function SessionExpirationWarningModalContainer() {
  const { status, user } = useAuthContext().auth
  if (status !== 'signedIn' || !user?.uid) return null
  return (
    <Suspense fallback={null}>
      <SessionExpirationWarning />
    </Suspense>
  )
}
