import { useTourState } from './TourProvider'
import { WalkthroughOverlay } from './WalkthroughOverlay'

/** Nothing stands over the page while no tour runs. */
export function WalkthroughOverlayHost() {
  const { isActive, ...state } = useTourState()
  return isActive && state.currentWalkthrough ? <WalkthroughOverlay {...state} /> : null
}
