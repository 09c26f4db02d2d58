import { isReportedCopy } from '@common/sourceLabel'
import type { DayCard, ShootingDay } from '@/data/records/shootingDays'
import { freeName } from '@/shared/utils/freeName'
import { nowIso } from '@/shared/utils/plain'
import { offloadsOfCard } from './daySessions'
import { updateShootingDay } from './shootingDays'
import { getOffloadsOf, getTransferSessions } from './transfers'

/**
 * Notes that another application is given a card to copy, and answers the label under which it tells of that. It knows cards
 * by nothing else: under a label that another card had before, its news would be taken for that one's.
 */
export function handOffCard(
  { id: dayId, cards }: ShootingDay,
  card: DayCard,
  folder: readonly string[] | undefined,
): string {
  const reported = getOffloadsOf(getTransferSessions(dayId)).filter(({ id }) => isReportedCopy(id))
  const own = offloadsOfCard(card, reported)
  const label = freeName(card.cardLabel, [
    ...reported.flatMap((copy) => (own.includes(copy) ? [] : copy.cardLabel)),
    ...cards.flatMap(({ id, handedOff }) => (handedOff && id !== card.id ? handedOff.label : [])),
  ])
  const { cardLabel, reelNumber, handedOff: before } = card
  const known = own.length ? before?.place : undefined
  const place = known ?? (folder && { cardLabel, reelNumber, folder })
  const handedOff = { label, at: nowIso(), ...(place && { place }) }
  updateShootingDay(dayId, (day) => ({
    ...day,
    cards: day.cards.map((one) => (one.id === card.id ? { ...one, handedOff } : one)),
  }))
  return label
}
