/*
 * Loads a tour, keeps track of its current step and shares both with the components inside through
 * a context. The state holds the id of a step, and the index is worked out from the steps that
 * this screen has. When the step changes, one effect remembers it and opens its page if need be,
 * while two hooks look for its target and its awaited action. Completing and skipping both end in
 * the same clean-up, which tells the parent that the tour is over.
 */
import {
  createContext,
  type ReactNode,
  useContext,
  useEffect,
  useEffectEvent,
  useMemo,
  useState,
} from 'react'
import { getAppState } from '@/core/state'
import { completeTour, keepTourProgress, useTourMemory } from '@/core/tours'
import { useTranslation } from '@/i18n'
import { reportError } from '@/shared/services/logger'
import { openTour } from '@/shared/services/openTour'
import { loadWalkthrough } from './loadWalkthrough'
import { addressForStep, isAtAddress, projectForTour } from './tourAddress'
import { useAwaitedAction } from './useAwaitedAction'
import { useStepFilter } from './useStepFilter'
import { type TargetPlace, useTargetPlace } from './useTargetPlace'
import { useTourIndex } from './useTourIndex'
import type { Walkthrough, WalkthroughStep, WalkthroughSummary } from './walkthrough'

export interface TourState extends Omit<TargetPlace, 'state'> {
  isActive: boolean
  currentWalkthrough: Walkthrough | null
  /** The place of the step among those that this screen has. */
  currentStep: number
  /** The page, or what the step is about, isn't there yet. */
  isNavigating: boolean
  stepDirection: 1 | -1
  isWaitingForAction: boolean
  actionTimedOut: boolean
  nextStep: () => void
  prevStep: () => void
  goToStep: (index: number) => void
  skipAction: () => void
  completeWalkthrough: () => void
  skipWalkthrough: () => void
  getCurrentStep: () => WalkthroughStep | null
  getProgress: () => { current: number; total: number }
  startTour: (id: string) => void
  completedWalkthroughs: readonly string[]
  getAvailableWalkthroughs: () => readonly WalkthroughSummary[]
}

const TourContext = createContext<TourState | null>(null)

/**
 * Throws outside a provider, so callers needn't deal with null.
 */
export function useTourState(): TourState {
  const state = useContext(TourContext)
  if (!state) throw new Error('useTourState needs a TourProvider')
  return state
}

interface TourProviderProps {
  /** The tour to begin with; it goes on where it was left. */
  tourId: string
  /** Reads the open address with its query. */
  readAddress: () => string
  onGo: (to: string) => void
  /** The tour is over. */
  onEnd: () => void
  children: ReactNode
}

/** Runs one tour. It only watches the page: everything there can be used as always. */
export function TourProvider({ tourId, readAddress, onGo, onEnd, children }: TourProviderProps) {
  const { locale } = useTranslation()
  const { completed: completedWalkthroughs, progress } = useTourMemory()
  const tours = useTourIndex(locale)
  // The step of the open tour comes before the kept progress. The first value is all that useState
  // takes, so a later change of the tourId prop doesn't move a running tour.
  const [at, setAt] = useState(() => ({
    tourId,
    stepId: openTour.stepOf(tourId) ?? progress.get(tourId),
    direction: 1 as 1 | -1,
  }))
  const [walkthrough, setWalkthrough] = useState<Walkthrough | null>(null)
  const isOnScreen = useStepFilter()
  const steps = useMemo(() => walkthrough?.steps.filter(isOnScreen) ?? [], [walkthrough, isOnScreen])
  // findIndex gives -1 when there is no stored step, or when this screen doesn't have it; Math.max
  // turns that into 0, the first step.
  const index = Math.max(
    0,
    steps.findIndex(({ id }) => id === at.stepId),
  )
  const step = steps[index]
  // Names tour and step together, so going from one tour to another counts as a change even if
  // both steps have the same id.
  const stepKey = walkthrough && step ? `${walkthrough.id}/${step.id}` : ''

  // Leaves the kept progress alone, so a skipped tour can be continued later.
  const end = () => {
    openTour.forget()
    setWalkthrough(null)
    onEnd()
  }
  // As an effect event it sees the newest onEnd without being a dependency; a new callback from
  // the parent would otherwise load the tour again.
  const giveUp = useEffectEvent(end)
  useEffect(() => {
    // The clean-up sets this to false, so an answer that comes after a change of tour or language
    // can't replace the newer one. A late error is still reported, but ends nothing.
    let isCurrent = true
    loadWalkthrough(at.tourId, locale).then(
      (loaded) => {
        if (isCurrent) loaded ? setWalkthrough(loaded) : giveUp()
      },
      (error: unknown) => {
        reportError({ message: `Failed to load tour: ${at.tourId}`, error, source: 'TourProvider' })
        if (isCurrent) giveUp()
      },
    )
    return () => {
      isCurrent = false
    }
  }, [at.tourId, locale])

  // Runs when the step changes, not when the address does. Somebody may therefore wander off to
  // another page without being pulled back; the next step with a route takes them there.
  const goThere = useEffectEvent(() => {
    if (!walkthrough || !step) return
    openTour.remember(walkthrough.id, step.id)
    // Progress is kept also when somebody closes the window or begins another tour. At the start
    // there is none.
    if (index > 0) keepTourProgress(walkthrough.id, step.id)
    if (!step.route) return
    const project = projectForTour(readAddress(), getAppState().projects)
    const address = addressForStep(step.route, project)
    // Goes nowhere if no address can be made for the step or if it is open already, which avoids
    // needless navigation.
    if (address && !isAtAddress(address, readAddress(), project)) onGo(address)
  })
  useEffect(() => {
    if (stepKey) goThere()
  }, [stepKey])

  const goToStep = (next: number) => {
    const wanted = steps[next]
    // An index outside the steps finds nothing and is ignored, so prevStep on the first step has
    // no effect. From index 2, going to 1 gives direction -1 and going to 3 gives 1.
    if (wanted) setAt({ ...at, stepId: wanted.id, direction: next < index ? -1 : 1 })
  }
  const complete = () => {
    // Has to come with end(): this marks the tour as done, while end() alone merely closes it.
    completeTour(at.tourId)
    end()
  }
  // With five steps, index 3 goes on to 4, and index 4 completes the tour.
  const nextStep = () => (index < steps.length - 1 ? goToStep(index + 1) : complete())
  const { state: targetState, ...place } = useTargetPlace(stepKey, step?.target)
  const action = useAwaitedAction(stepKey, step ?? {}, nextStep)

  return (
    <TourContext
      value={{
        ...place,
        ...action,
        isActive: walkthrough !== null && step !== undefined,
        currentWalkthrough: walkthrough,
        currentStep: index,
        isNavigating: targetState === 'searching',
        stepDirection: at.direction,
        nextStep,
        prevStep: () => goToStep(index - 1),
        goToStep,
        skipAction: nextStep,
        completeWalkthrough: complete,
        skipWalkthrough: end,
        getCurrentStep: () => step ?? null,
        // Counts from one for display: index 0 of five steps is 1 of 5.
        getProgress: () => ({ current: index + 1, total: steps.length }),
        // Changes the tour within the same provider. Without a stepId it begins at the first step,
        // even if progress was kept.
        startTour: (id) => setAt({ tourId: id, stepId: undefined, direction: 1 }),
        completedWalkthroughs,
        getAvailableWalkthroughs: () => tours ?? [],
      }}
    >
      {children}
    </TourContext>
  )
}
