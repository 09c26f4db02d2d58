import { useEffect, useState } from 'react'
import { openTour } from '@/shared/services/openTour'
import { TourProvider } from './TourProvider'
import { usePreflight } from './usePreflight'
import { WalkthroughOverlayHost } from './WalkthroughOverlayHost'

type TourProps = Omit<Parameters<typeof TourProvider>[0], 'children'>

/** A tour over whatever page is open. Where it could show nothing, the list of tours says what it lacks. */
export function Tour(props: TourProps) {
  const { byTour } = usePreflight()
  // A tour that goes on after a reload begins before the data has loaded, and would seem to lack it.
  const [isLacking] = useState(() => byTour.has(props.tourId) && openTour.stepOf(props.tourId) === undefined)
  return isLacking ? (
    <LeadToList {...props} />
  ) : (
    <TourProvider {...props}>
      <WalkthroughOverlayHost />
    </TourProvider>
  )
}

function LeadToList({ tourId, onGo, onEnd }: TourProps) {
  useEffect(() => {
    onGo(`/help/tours/${tourId}`)
    onEnd()
  }, [tourId, onGo, onEnd])
  return null
}
