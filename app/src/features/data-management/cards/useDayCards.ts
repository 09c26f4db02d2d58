import { useMemo } from 'react'
import { useCopies, useOffloadsOf, useTransferSessions } from '@/core/data-management'
import type { DataProject } from '@/data/records/dataProjects'
import type { DayCard, ShootingDay } from '@/data/records/shootingDays'
import { type CardState, cardState } from './cardState'
import { knownDrives } from './knownDrives'
import { useSettledWarnings } from './useSettledWarnings'

export interface CardWithState extends CardState {
  card: DayCard
}

/** The cards of a day, and how far each has come. */
export function useDayCards(
  { drives, lostDrives: lost }: DataProject,
  { id, cards }: ShootingDay,
): readonly CardWithState[] {
  const sessions = useTransferSessions(id)
  const offloads = useOffloadsOf(sessions)
  const copies = useCopies()
  const found = useMemo(() => {
    const known = knownDrives(drives, sessions)
    return cards.map((card) => ({
      card,
      ...cardState(card, { drives: known, present: drives, lost, offloads, copies }),
    }))
  }, [cards, drives, lost, sessions, offloads, copies])
  useSettledWarnings(found, offloads)
  return found
}
