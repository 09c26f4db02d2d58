import type { DayCard, ShootingDay } from '@/data/records/shootingDays'
import { nowIso } from '@/shared/utils/plain'
import type { AppState } from '@/types'
import { dayWithCardsSince } from './asRestored'

const isFilled = ({ sizeGb, sourcePath, codec }: DayCard) => Boolean(sizeGb || sourcePath || codec)

/**
 * Shooting days after an import, with the cards that this device and the backup have noted: a phone without a network hands
 * its own on so. Otherwise the newer version of a day stays.
 */
export function withCardsOfBoth(merged: AppState, current: AppState, imported: AppState): ShootingDay[] {
  const here = new Map(current.shootingDays.map((day) => [day.id, day]))
  const held = new Map(imported.shootingDays.map((day) => [day.id, day]))
  const nameOf = ({ dataProjectId }: ShootingDay, { cardLabel }: DayCard) => `${dataProjectId} ${cardLabel}`
  const names = new Set(merged.shootingDays.flatMap((day) => day.cards.map((card) => nameOf(day, card))))
  return merged.shootingDays.map((day) => {
    const own = here.get(day.id)
    const other = held.get(day.id)
    if (!own || !other || day.deletedAt) return day
    if (day !== own) return dayWithCardsSince(day, own)
    const known = new Set(own.cards.map(({ id }) => id))
    // The number of a card that nobody filled, and that was removed since, has gone to the next one.
    const isLacking = (card: DayCard) =>
      !known.has(card.id) && (isFilled(card) || !names.has(nameOf(day, card)))
    const lacking = other.cards.filter(isLacking)
    return lacking.length ? { ...own, cards: [...own.cards, ...lacking], updatedAt: nowIso() } : own
  })
}
