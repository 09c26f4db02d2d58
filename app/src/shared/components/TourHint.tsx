import { Suspense } from 'react'
import { lazyWithRetry } from '@/shared/utils/lazyWithRetry'
import { ErrorBoundary } from './ErrorBoundary'

const TourHintButton = lazyWithRetry(() => import('./TourHintButton'), { componentName: 'TourHintButton' })

/** Offers a tour behind the title of a page or tab that has one. Without its code the page stands all the same. */
export const TourHint = ({ tour }: { tour: string | undefined }) =>
  tour && (
    <ErrorBoundary fallback={null}>
      <Suspense fallback={null}>
        <TourHintButton tourId={tour} />
      </Suspense>
    </ErrorBoundary>
  )
