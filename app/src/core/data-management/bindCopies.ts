import type { Changes } from '@/data/changes'
import { type Offload, offloads } from '@/data/records/offloads'
import { getRecords, receivedRecords } from '../records'
import { dayOfCopy, hasLabelOf } from './daySessions'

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
    const after: Offload = {
      ...before,
      cardId: day.cards.find((card) => hasLabelOf(before, card))?.id ?? null,
    }
    return [{ key: offloads.key, id: before.id, before, after }]
  })
  if (changes.length) receivedRecords.commit(changes)
  return changes.flatMap(({ id, after }) => ((after as Offload).cardId ? id : []))
}
