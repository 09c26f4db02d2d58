import { Suspense } from 'react'
import { askToSignOut } from '@/data/auth'
import { useAuthContext } from '@/shared/contexts/appContexts'
import { lazyWithRetry } from '@/shared/utils/lazyWithRetry'

const ConsentMigrationModal = lazyWithRetry(async () => ({
  default: (await import('@/features/account')).ConsentMigrationModal,
}))

export default function ConsentModalContainer() {
  const { status, user } = useAuthContext().auth
  if (status !== 'signedIn' || !user) return null
  return (
    <Suspense fallback={null}>
      <ConsentMigrationModal uid={user.uid} onSignOut={askToSignOut} />
    </Suspense>
  )
}
