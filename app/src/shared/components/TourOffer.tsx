import { useAppState } from '@/core/state'
import { useTranslation } from '@/i18n'
import { useTourOffer } from '@/shared/hooks/ui/useTourOffer'
import { Button } from './Button'
import { Mascot, useMascotName } from './mascot'
import './TourOffer.css'

/** For somebody without a project, until they have answered. */
export default function TourOffer() {
  const { t } = useTranslation()
  const { name } = useMascotName(t)
  const isNew = useAppState(({ projects }) => projects.length === 0)
  const { isOffered, accept, decline } = useTourOffer('first-time-setup', isNew)
  if (!isOffered) return null
  return (
    <section className="ui-card tour-offer">
      <Mascot pose="wave" label={name} />
      <div>
        <h2>{t('help.tour.newHere', 'New here?')}</h2>
        <p>
          {t(
            'help.tour.newHereText',
            'In two minutes you have a project of your own, with a camera, its batteries and the first lines of a gear list.',
          )}
        </p>
        <div className="line">
          <Button onClick={accept}>{t('help.tour.show', 'Show me around')}</Button>
          <Button variant="quiet" onClick={decline}>
            {t('help.tour.notNow', 'Not now')}
          </Button>
        </div>
      </div>
    </section>
  )
}
