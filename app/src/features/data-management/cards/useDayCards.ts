import { useMemo } from 'react'
import { useCopies, useOffloadsOf, useTransferSessions } from '@/core/data-management'
import type { DataProject } from '@/data/records/dataProjects'
import type { DayCard, ShootingDay } from '@/data/records/shootingDays'
import type { SessionDrive } from '@/data/records/transferSessions'
import { type CardState, cardState } from './cardState'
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
    const then = sessions.flatMap((session) => session.drives)
    const isStillThere = (drive: SessionDrive) => drives.some(({ handleId }) => handleId === drive.handleId)
    // A copy names its drive as it was called then. One that was removed and chosen anew has the name of now.
    const known = [...then.filter(isStillThere), ...drives, ...then]
    return cards.map((card) => ({
      card,
      ...cardState(card, { drives: known, present: drives, lost, offloads, copies }),
    }))
  }, [cards, drives, lost, sessions, offloads, copies])
  useSettledWarnings(found, offloads)
  return found
}
