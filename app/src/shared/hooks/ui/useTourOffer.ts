import { useEffect } from 'react'
import { useStore } from 'zustand'
import { answerTourOffer, isTourKnown, useTourMemory } from '@/core/tours'
import { usePersistedState } from '@/shared/hooks/storage/usePersistedState'
import { startTour, tourStore } from '@/shared/services/tourStore'

interface Offer {
  id: string
  day: string
}

/**
 * Whether somebody is to be asked to take a tour, until they have answered. Of those that aren't `urgent` one a day is
 * enough.
 */
export function useTourOffer(id: string, isWanted: boolean, { isUrgent = false } = {}) {
  const isKnown = isTourKnown(useTourMemory(), id)
  const [last, setLast] = usePersistedState<Offer | null>('tours.lastOffer', null)
  const today = new Date().toLocaleDateString('sv')
  const isBusy = useStore(tourStore, ({ running }) => running !== null)
  const isItsTurn = isUrgent || last?.day !== today || last.id === id
  const isOffered = isWanted && !isBusy && !isKnown && isItsTurn
  useEffect(() => {
    if (isOffered)
      setLast((before) => (before?.day === today && before.id === id ? before : { id, day: today }))
  }, [isOffered, id, today, setLast])
  return {
    isOffered,
    accept: () => {
      answerTourOffer(id)
      startTour(id)
    },
    decline: () => answerTourOffer(id),
  }
}
