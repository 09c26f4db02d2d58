import { useEffect } from 'react'
import { useStore } from 'zustand'
import { answerTourOffer, useTourMemory } from '@/core/tours'
import { usePersistedState } from '@/shared/hooks/storage/usePersistedState'
import { startTour, tourStore } from '@/shared/services/tourStore'

interface Offer {
  id: string
  day: string
}

/** Whether somebody is to be asked to take a tour: one a day, each until it is answered. */
export function useTourOffer(id: string, isWanted: boolean) {
  const { answered, completed, progress } = useTourMemory()
  const [last, setLast] = usePersistedState<Offer | null>('tours.lastOffer', null)
  const today = new Date().toLocaleDateString('sv')
  const isKnown = answered.includes(id) || completed.includes(id) || progress.has(id)
  const isBusy = useStore(tourStore, ({ running }) => running !== null)
  const isOffered = isWanted && !isBusy && !isKnown && (last?.day !== today || last.id === id)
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
