import { TourProvider } from './TourProvider'
import { WalkthroughOverlayHost } from './WalkthroughOverlayHost'

/** A tour over whatever page is open. */
export function Tour(props: Omit<Parameters<typeof TourProvider>[0], 'children'>) {
  return (
    <TourProvider {...props}>
      <WalkthroughOverlayHost />
    </TourProvider>
  )
}
