import { Route } from 'lucide-react'
import { useEffect } from 'react'
import { useTranslation } from '@/i18n'
import { startTour, tourStore } from '@/shared/services/tourStore'
import { IconButton } from './Button'
import './TourHintButton.css'

/** Shows somebody around the page whose title it stands behind. On phones "More" has it. */
export default function TourHintButton({ tourId }: { tourId: string }) {
  const { t } = useTranslation()
  useEffect(() => {
    tourStore.setState({ offered: tourId })
    return () => tourStore.setState({ offered: null })
  }, [tourId])
  return (
    <IconButton
      icon={Route}
      label={t('help.tour.show', 'Show me around')}
      className="tour-hint"
      onClick={() => startTour(tourId)}
    />
  )
}
