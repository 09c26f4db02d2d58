/*
 * Lays the second step of signing in over the app while the flag is on and the status is
 * 'mfaChallenge'. No close handler is passed: a change of status removes the dialog.
 */
import { Suspense } from 'react'
import { useAuthContext } from '@/shared/contexts/appContexts'
import { featureFlags } from '@/shared/services/config'
import { lazyWithRetry } from '@/shared/utils/lazyWithRetry'

const MfaChallengeDialog = lazyWithRetry(async () => ({
  default: (await import('@/features/account')).MfaChallengeDialog,
}))

export default function MfaChallengeModalContainer() {
  const { status } = useAuthContext().auth
  if (!featureFlags.mfa || status !== 'mfaChallenge') return null
  return (
    <Suspense fallback={null}>
      <MfaChallengeDialog />
    </Suspense>
  )
}
