import { Suspense } from 'react'
import { lazyWithRetry } from '@/shared/utils/lazyWithRetry'

const TourHintButton = lazyWithRetry(() => import('./TourHintButton'), { componentName: 'TourHintButton' })

/** Stands behind the title of a page or tab that has a tour. */
export const TourHint = ({ tour }: { tour: string | undefined }) =>
  tour && (
    <Suspense fallback={null}>
      <TourHintButton tourId={tour} />
    </Suspense>
  )
