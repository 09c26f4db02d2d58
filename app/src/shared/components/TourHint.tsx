import { Suspense } from 'react'
import { lazyWithRetry } from '@/shared/utils/lazyWithRetry'

const TourHintButton = lazyWithRetry(() => import('./TourHintButton'), { componentName: 'TourHintButton' })

/** Offers a tour behind the title of a page or tab that has one. */
export const TourHint = ({ tour }: { tour: string | undefined }) =>
  tour && (
    <Suspense fallback={null}>
      <TourHintButton tourId={tour} />
    </Suspense>
  )
