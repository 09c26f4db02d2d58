import { TourHint } from '@/shared/components/TourHint'
import { useActiveProjectTab } from '@/shared/hooks/projects/useActiveProjectTab'

/** Offers the tour of the open tab. */
export const TabTour = () => <TourHint tour={useActiveProjectTab()?.tour} />
