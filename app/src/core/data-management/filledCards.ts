import type { DayCard, ShootingDay } from '@/data/records/shootingDays'
import { offloadsOfCard } from './daySessions'
import { getOffloads, getTransferSessions } from './transfers'

/** The cards of a day of which something is known: a copy, a size, or what somebody wrote about them. */
export function filledCards({ id: dayId, cards }: ShootingDay): DayCard[] {
  const copies = getTransferSessions(dayId).flatMap(({ id }) => getOffloads(id))
  return cards.filter(
    (card) => card.sizeGb || card.sourcePath || card.codec || offloadsOfCard(card, copies).length,
  )
}

/**
 * A day without the cards that nobody filled: each begins with one for every camera, and not all of them roll. Whoever
 * copies elsewhere and types no sizes has labels alone, so these stay where no other card of their kind is filled.
 */
export function withoutEmptyCards(day: ShootingDay): ShootingDay {
  const filled = filledCards(day)
  const cards = day.cards.filter(
    (card) => filled.includes(card) || filled.every(({ kind }) => kind !== card.kind),
  )
  return cards.length === day.cards.length ? day : { ...day, cards }
}

/** The days over which the reels of one of them count on: its own cards may all still be filled. */
export const daysForReels = (
  days: readonly ShootingDay[],
  current: Pick<ShootingDay, 'id'> | undefined,
): ShootingDay[] => days.map((day) => (day.id === current?.id ? day : withoutEmptyCards(day)))
