/*
 * Renders a card that offers the first-time-setup tour while the app state holds no project.
 * useTourOffer decides whether the offer stands and hands back what the two buttons do; without an
 * offer nothing is rendered. The mascot is loaded apart from the card, and both its loading and
 * its failure show as nothing, so the text and the buttons never depend on it.
 */
import { Suspense } from 'react'
import { useAppState } from '@/core/state'
import { useTranslation } from '@/i18n'
import { useTourOffer } from '@/shared/hooks/ui/useTourOffer'
import { lazyWithRetry } from '@/shared/utils/lazyWithRetry'
import { whenIdle } from '@/shared/utils/whenIdle'
import { Button } from './Button'
import { ErrorBoundary } from './ErrorBoundary'
import './TourOffer.css'

/** A newcomer's first page stands before somebody waves. */
const WavingMascot = lazyWithRetry(
  async () => {
    // The import begins only after whenIdle has called back, so fetching the drawing doesn't
    // compete with the first rendering of the page.
    await new Promise<void>((resolve) => whenIdle(resolve))
    return import('./WavingMascot')
  },
  { componentName: 'WavingMascot' },
)

/** Offers the first tour to somebody without a project. It comes with its page: later it would push that down. */
export function TourOffer() {
  const { t } = useTranslation()
  const isNew = useAppState(({ projects }) => projects.length === 0)
  const { isOffered, accept, decline } = useTourOffer('first-time-setup', isNew, { isUrgent: true })
  if (!isOffered) return null
  return (
    <section className="ui-card tour-offer">
      <div className="figure">
        <ErrorBoundary fallback={null}>
          <Suspense fallback={null}>
            <WavingMascot />
          </Suspense>
        </ErrorBoundary>
      </div>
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
