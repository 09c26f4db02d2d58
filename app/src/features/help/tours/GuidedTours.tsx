import { useEffect, useMemo } from 'react'
import { useNavigate } from 'react-router'
import { useTourMemory } from '@/core/tours'
import type { Locale, Translate } from '@/i18n'
import { startTour } from '@/shared/services/tourStore'
import { type TourGroup, tourGroups, tourMeta } from './tourMeta'
import { usePreflight } from './usePreflight'
import { useTourIndex } from './useTourIndex'
import { WalkthroughGroup } from './WalkthroughGroup'
import './GuidedTours.css'

const groupTitles = (t: Translate): Record<TourGroup, string> => ({
  begin: t('help.tour.groups.begin', 'Begin here'),
  project: t('help.tour.groups.project', 'On the project'),
  gear: t('help.tour.groups.gear', 'Gear'),
  people: t('help.tour.groups.people', 'With others'),
  business: t('help.tour.groups.business', 'Money'),
  tools: t('help.tour.groups.tools', 'Tools'),
  data: t('help.tour.groups.data', 'Data and settings'),
})

interface GuidedToursProps {
  /** The tour that begins at once; the list says what it lacks if it can't. */
  wantedId: string | null
  t: Translate
  lang: Locale
}

/** All tours, with how far somebody is in each. */
export function GuidedTours({ wantedId, t, lang }: GuidedToursProps) {
  const navigate = useNavigate()
  const tours = useTourIndex(lang)
  const { completed } = useTourMemory()
  const completedSet = useMemo(() => new Set(completed), [completed])
  const preflightReport = usePreflight()
  const titles = groupTitles(t)
  const canStart = wantedId !== null && tourMeta.has(wantedId) && !preflightReport.byTour.has(wantedId)
  useEffect(() => {
    if (!canStart || !wantedId) return
    // The way back leads to the list, and not into the tour once more.
    void navigate('/help/tours', { replace: true })
    startTour(wantedId)
  }, [canStart, wantedId, navigate])
  useEffect(() => {
    // The focus goes to the button that gets what the tour lacks.
    if (tours && wantedId)
      document.getElementById(`tour-${wantedId}`)?.querySelector<HTMLElement>('a, button')?.focus()
  }, [tours, wantedId])
  if (!tours) return null
  return (
    <div className="tour-groups">
      {tourGroups.map((group) => (
        <WalkthroughGroup
          key={group}
          title={titles[group]}
          tours={[...tourMeta].flatMap(([id, meta]) =>
            meta.group === group ? (tours.find((tour) => tour.id === id) ?? []) : [],
          )}
          startWalkthrough={startTour}
          allWalkthroughs={tours}
          {...{ completedSet, preflightReport, t }}
        />
      ))}
    </div>
  )
}
