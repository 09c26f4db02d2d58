/*
 * Offers the tours that fit the page somebody came from, as one group with progress and missing
 * needs.
 */
import { useTourMemory } from '@/core/tours'
import type { Locale, Translate } from '@/i18n'
import { startTour } from '@/shared/services/tourStore'
import { toursFor } from '../data/helpPages'
import { usePreflight } from './usePreflight'
import { useTourIndex } from './useTourIndex'
import { WalkthroughGroup } from './WalkthroughGroup'

/** The tours of the page that somebody came from. */
export function PageTour({ from, lang, t }: { from: string; lang: Locale; t: Translate }) {
  // The index is null until it has loaded; the group is then drawn with no tours.
  const tours = useTourIndex(lang) ?? []
  const here = toursFor(from)
  const completedSet = new Set(useTourMemory().completed)
  // The full list goes along beside the filtered one, since a tour's prerequisite may belong to
  // another page.
  return (
    <WalkthroughGroup
      title={t('help.tour.show', 'Show me around')}
      tours={tours.filter(({ id }) => here.includes(id))}
      startWalkthrough={startTour}
      allWalkthroughs={tours}
      preflightReport={usePreflight()}
      {...{ completedSet, t }}
    />
  )
}
