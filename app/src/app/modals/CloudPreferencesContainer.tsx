import { Suspense } from 'react'
import { useAuthContext } from '@/shared/contexts/appContexts'
import { lazyWithRetry } from '@/shared/utils/lazyWithRetry'

const CloudPreferences = lazyWithRetry(async () => ({
  default: (await import('@/features/account')).CloudPreferences,
}))

export default function CloudPreferencesContainer() {
  const { status, user } = useAuthContext().auth
  if (status !== 'signedIn' || !user) return null
  return (
    <Suspense fallback={null}>
      <CloudPreferences uid={user.uid} />
    </Suspense>
  )
}
