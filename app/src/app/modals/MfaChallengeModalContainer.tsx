import { lazy, Suspense } from 'react'
import { useAuthContext } from '@/shared/contexts/appContexts'
import { featureFlags } from '@/shared/services/config'

const MfaChallengeDialog = lazy(async () => ({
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
