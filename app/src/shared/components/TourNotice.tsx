import { useLocation } from 'react-router'
import { useAppState } from '@/core/state'
import { useTranslation } from '@/i18n'
import { useTourOffer } from '@/shared/hooks/ui/useTourOffer'
import { Button } from './Button'
import { Notice } from './Notice'

/** From how many projects on nobody is new. */
const knowsFrom = 3

/** Offers a tour above a page that somebody sees for the first time. Whoever followed a link wants something else. */
export function TourNotice({ tourId }: { tourId: string }) {
  const { t } = useTranslation()
  const isNew = useAppState(({ projects }) => projects.length < knowsFrom)
  const cameByLink = useLocation().key === 'default'
  const { isOffered, accept, decline } = useTourOffer(tourId, isNew && !cameByLink)
  if (!isOffered) return null
  return (
    <Notice
      className="mb-3"
      title={t('help.tour.firstHere', 'First time here?')}
      actions={
        <>
          <Button onClick={accept}>{t('help.tour.show', 'Show me around')}</Button>
          <Button variant="quiet" onClick={decline}>
            {t('help.tour.notNow', 'Not now')}
          </Button>
        </>
      }
    />
  )
}
