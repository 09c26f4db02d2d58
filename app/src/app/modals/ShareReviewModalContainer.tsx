import { Suspense, useCallback } from 'react'
import { isNativePlatform } from '@/shared/services/native'
import { lazyWithRetry } from '@/shared/utils/lazyWithRetry'
import { router } from '../routes/AppRoutes'

const ShareReview = lazyWithRetry(async () => ({
  default: (await import('@/features/share-inbox')).ShareReview,
}))

/** Only phones hand over files of other applications. */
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
