import { answerTourOffer, useTourMemory } from '@/core/tours'
import { useTranslation } from '@/i18n'
import { startTour } from '@/shared/services/tourStore'
import { Button } from './Button'
import { Mascot, useMascotName } from './mascot'
import './TourOffer.css'

const tourId = 'first-time-setup'

/** For somebody without a project, until they have answered. */
export default function TourOffer() {
  const { t } = useTranslation()
  const { name } = useMascotName(t)
  const { answered, completed } = useTourMemory()
  if ([...answered, ...completed].includes(tourId)) return null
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
          <Button
            onClick={() => {
              answerTourOffer(tourId)
              startTour(tourId)
            }}
          >
            {t('help.tour.show', 'Show me around')}
          </Button>
          <Button variant="quiet" onClick={() => answerTourOffer(tourId)}>
            {t('help.tour.notNow', 'Not now')}
          </Button>
        </div>
      </div>
    </section>
  )
}
