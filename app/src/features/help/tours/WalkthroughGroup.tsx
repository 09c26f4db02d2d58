/*
 * Shows a titled list of tours as cards, or nothing when the list is empty. Each card gets its own
 * tour, a step count and its part of the preflight report; the remaining props pass through
 * unchanged.
 */
import type { Translate } from '@/i18n'
import { TourCard } from './TourCard'
import type { Preflight } from './usePreflight'
import { useStepFilter } from './useStepFilter'
import type { WalkthroughSummary } from './walkthrough'
import './WalkthroughGroup.css'

interface WalkthroughGroupProps {
  title: string
  subtitle?: string
  tours: readonly WalkthroughSummary[]
  startWalkthrough: (id: string) => void
  completedSet: ReadonlySet<string>
  /** Names what is recommended before a tour. */
  allWalkthroughs: readonly WalkthroughSummary[]
  /**
   * While it is absent or null, or has no entry for a tour, that tour's card gets null.
   */
  preflightReport?: Preflight | null
  t: Translate
}

export function WalkthroughGroup({
  title,
  subtitle,
  tours,
  preflightReport,
  ...card
}: WalkthroughGroupProps) {
  // Stands before the early return, as hooks must; the count holds just the steps this predicate
  // accepts.
  const isOnScreen = useStepFilter()
  if (!tours.length) return null
  return (
    <section className="tour-group">
      <h2>{title}</h2>
      {subtitle && <p className="secondary">{subtitle}</p>}
      <div className="ui-card">
        {tours.map((tour) => (
          <TourCard
            key={tour.id}
            tour={tour}
            stepCount={tour.steps.filter(isOnScreen).length}
            lacks={preflightReport?.byTour.get(tour.id) ?? null}
            {...card}
          />
        ))}
      </div>
    </section>
  )
}
