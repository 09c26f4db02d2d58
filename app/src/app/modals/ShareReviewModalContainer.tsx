import { Suspense, useCallback } from 'react'
import { isNativePlatform } from '@/shared/services/native'
import { lazyWithRetry } from '@/shared/utils/lazyWithRetry'
import { router } from '../routes/AppRoutes'

const ShareReview = lazyWithRetry(async () => ({
  default: (await import('@/features/share-inbox')).ShareReview,
}))

/** Asks where shared files belong. Other applications hand over files on phones only. */
export default function ShareReviewModalContainer() {
  const go = useCallback((path: string) => void router.navigate(path), [])
  return (
    isNativePlatform() && (
      <Suspense fallback={null}>
        <ShareReview onGo={go} />
      </Suspense>
    )
  )
}
