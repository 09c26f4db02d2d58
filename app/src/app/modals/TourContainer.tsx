/*
 * Runs the tour whose id stands in tourStore, and hands it the means to read the address and to
 * move between pages. The id is also the key, so another tour starts from scratch.
 */
import { Suspense, useEffect } from 'react'
import { useStore } from 'zustand'
import { openTour } from '@/shared/services/openTour'
import { tourStore } from '@/shared/services/tourStore'
import { lazyWithRetry } from '@/shared/utils/lazyWithRetry'
import { router } from '../routes/AppRoutes'

const Tour = lazyWithRetry(() => import('@/features/help').then(({ Tour }) => ({ default: Tour })), {
  componentName: 'Tour',
})

/**
 * Read when called, so the tour gets the current address without a render here. The hash is left
 * out.
 */
const readAddress = () => router.state.location.pathname + router.state.location.search

/** Shows around over any page. A reload goes on with the tour of this tab. */
export default function TourContainer() {
  const running = useStore(tourStore, (state) => state.running)
  useEffect(() => {
    const left = openTour.read()
    // A tour that already runs wins over the one left from before.
    if (left && !tourStore.getState().running) tourStore.setState({ running: left.tourId })
  }, [])
  return (
    running && (
      <Suspense fallback={null}>
        <Tour
          key={running}
          tourId={running}
          readAddress={readAddress}
          onGo={(to) => void router.navigate(to)}
          onEnd={() => tourStore.setState({ running: null })}
        />
      </Suspense>
    )
  )
}
