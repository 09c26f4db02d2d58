import { isReportedCopy } from '@common/sourceLabel'
import type { Changes } from '@/data/changes'
import { type Offload, offloads } from '@/data/records/offloads'
import type { DayCard, ShootingDay } from '@/data/records/shootingDays'
import { getRecords, receivedRecords } from '../records'
import { dayOfCopy, hasLabelOf } from './daySessions'

/**
 * Without a network another application may tell of its copy hours later, when the label is another card's: the card is the
 * one that it was given under this label, before the copy began.
 */
function findGivenCard(copy: Offload, { cards }: ShootingDay): DayCard | undefined {
  if (!isReportedCopy(copy.id)) return undefined
  const givenAt = ({ kind, handedOff }: DayCard) => {
    const isMeant = handedOff && hasLabelOf(copy, { kind, cardLabel: handedOff.label })
    const at = isMeant ? Date.parse(handedOff.at) : Number.NaN
    return at <= Date.parse(copy.createdAt) ? at : 0
  }
  return cards
    .filter(givenAt)
    .sort((one, other) => givenAt(one) - givenAt(other))
    .at(-1)
}

/**
 * Other applications and older versions know a card by its label alone. Their copies are bound once, as they arrive, to
 * the card that has it then: a later one may get the same label. Answers the ids of those that found their card.
 *
 * It is no edit, so the copy keeps its time: else it would seem newer than what its maker still tells of it.
 */
export function bindCopies(): string[] {
  const changes: Changes = getRecords(offloads).flatMap((before) => {
    // A copy may arrive before its day does.
    const day = before.cardId === undefined ? dayOfCopy(before) : undefined
    if (!day) return []
    const card = findGivenCard(before, day) ?? day.cards.find((one) => hasLabelOf(before, one))
    const after: Offload = { ...before, cardId: card?.id ?? null }
    return [{ key: offloads.key, id: before.id, before, after }]
  })
  if (changes.length) receivedRecords.commit(changes)
  return changes.flatMap(({ id, after }) => ((after as Offload).cardId ? id : []))
}
