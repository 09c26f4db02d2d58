/*
 * Draws one tour in a list, with its state and one thing to do. A tour that lacks something gets a
 * link to where that can be had; any other gets a button that starts it. Whether it is done comes
 * from the parent, whether it is begun from the stored tour memory.
 */
import { Circle, CircleCheck, Contrast } from 'lucide-react'
import { useTourMemory } from '@/core/tours'
import { type Translate, useTranslation } from '@/i18n'
import { Button, ButtonLink } from '@/shared/components'
import type { TourNeed } from './tourMeta'
import type { WalkthroughSummary } from './walkthrough'
import './TourCard.css'

interface TourCardProps {
  tour: WalkthroughSummary
  /** How many of the tour's steps this screen has. */
  stepCount: number
  /**
   * Null when the tour can start; otherwise it picks the text and the link from waysTo.
   */
  lacks: TourNeed | null
  startWalkthrough: (id: string) => void
  completedSet: ReadonlySet<string>
  allWalkthroughs: readonly WalkthroughSummary[]
  t: Translate
}

/** What a tour lacks, and where one gets it. */
const waysTo = (t: Translate): Record<TourNeed, { text: string; action: string; to: string }> => ({
  project: {
    text: t('help.tour.needsProject', 'Needs a project.'),
    action: t('dashboard.new', 'New Project'),
    to: '/?action=new',
  },
  ownedGear: {
    text: t('help.tour.needsGear', 'Needs gear of your own.'),
    action: t('navigation.pages.ownedGear', 'Owned Gear'),
    to: '/owned-gear',
  },
  timesheet: {
    text: t('help.tour.needsTimesheet', 'Needs a timesheet.'),
    action: t('navigation.pages.timeTracking', 'Time Tracking'),
    to: '/time-tracking',
  },
  account: {
    text: t('help.tour.needsAccount', 'Needs an account.'),
    action: t('help.tour.signIn', 'Sign in'),
    to: '/signin',
  },
})

/** How far somebody is: a ring, half of it, or full. */
export function TourCard({
  tour,
  stepCount,
  lacks,
  startWalkthrough,
  completedSet,
  allWalkthroughs,
  t,
}: TourCardProps) {
  const { tPlural } = useTranslation()
  const { id, title, description, prerequisite } = tour
  const isDone = completedSet.has(id)
  // Independent of isDone: a finished tour that is under way once more is both.
  const isBegun = useTourMemory().progress.has(id)
  // Undefined when the tour has no prerequisite or the list doesn't hold it; the hint is then left
  // out. It also gives way to the text about a need, and goes once either tour is done.
  const before = allWalkthroughs.find((other) => other.id === prerequisite)
  const way = lacks && waysTo(t)[lacks]
  // Done wins over begun here, but the button below asks for begun first. A finished tour taken up
  // again so shows the full check and "Continue". The element's id has to stay `tour-` plus the
  // tour's id, because GuidedTours finds the card by it to set the focus.
  const Level = isDone ? CircleCheck : isBegun ? Contrast : Circle
  return (
    <div id={`tour-${id}`} className="tour-entry" data-done={isDone || undefined}>
      <Level aria-hidden="true" />
      <span className="grow">
        <b>{title}</b>
        <small>
          {description}{' '}
          {way?.text ??
            (before &&
              !isDone &&
              !completedSet.has(before.id) &&
              t('help.tour.before', 'Best after “{title}”.', { title: before.title }))}
        </small>
      </span>
      {way ? (
        <ButtonLink to={way.to}>{way.action}</ButtonLink>
      ) : (
        <Button
          variant={isBegun ? 'primary' : 'quiet'}
          aria-label={`${isBegun ? t('help.tour.continue', 'Continue') : t('help.tour.start', 'Start')}: ${title}`}
          onClick={() => startWalkthrough(id)}
        >
          {isBegun
            ? t('help.tour.continue', 'Continue')
            : isDone
              ? t('help.tour.again', 'Again')
              : tPlural('help.tour.steps', stepCount, { one: '{count} step', other: '{count} steps' })}
        </Button>
      )}
    </div>
  )
}
