// How far a person has come in a tour.

import { useMemo } from 'react'
import { getPreference, setPreferences, usePreference } from '@/core/state'
import type { TourMemory } from '@/data/records/preference-sections/tours'
import { isRecord } from '@/shared/utils/plain'

const none: TourMemory = {}

/** Reads a list of ids. Other versions may have written something else in its place. */
const idsIn = (stored: unknown): string[] =>
  Array.isArray(stored) ? stored.filter((id) => typeof id === 'string' && id !== '') : []

const readMemory = ({ completed_walkthroughs, tour_progress, answered }: TourMemory) => ({
  completed: idsIn(completed_walkthroughs),
  progress: new Map(
    Object.entries(isRecord(tour_progress) ? tour_progress : {}).filter(
      (entry): entry is [string, string] => typeof entry[1] === 'string',
    ),
  ),
  answered: idsIn(answered),
})

/** What this person has done of the tours, on any device. */
export function useTourMemory(): ReturnType<typeof readMemory> {
  const stored = usePreference('tours', none)
  return useMemo(() => readMemory(stored), [stored])
}

/** Whether this person has answered the offer of a tour, or taken it without one. */
export const isTourKnown = (
  { answered, completed, progress }: ReturnType<typeof readMemory>,
  id: string,
): boolean => answered.includes(id) || completed.includes(id) || progress.has(id)

function remember(edit: (memory: ReturnType<typeof readMemory>) => TourMemory) {
  const stored = getPreference('tours', none)
  setPreferences({ tours: { ...stored, ...edit(readMemory(stored)) } })
}

const withId = (ids: readonly string[], id: string) => [...new Set([...ids, id])]

export const keepTourProgress = (id: string, stepId: string): void =>
  remember(({ progress }) => ({ tour_progress: { ...Object.fromEntries(progress), [id]: stepId } }))

export const completeTour = (id: string): void =>
  remember(({ completed, progress }) => {
    progress.delete(id)
    return {
      completed_walkthroughs: withId(completed, id),
      tour_progress: Object.fromEntries(progress),
    }
  })

/** Notes that a tour was offered and answered: nobody is asked twice. */
export const answerTourOffer = (id: string): void =>
  remember(({ answered }) => ({ answered: withId(answered, id) }))
