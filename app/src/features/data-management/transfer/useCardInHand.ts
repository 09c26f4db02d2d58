import { useState } from 'react'
import type { CopyProgress } from '@/data/offloads'
import { isCopied } from '../cards/cardState'
import type { CardWithState } from '../cards/useDayCards'

/**
 * The card to copy now: the one that somebody chose, else one whose copy was interrupted, else the next that waits, else
 * one whose copy failed. It stays in hand while it is copied.
 */
export function useCardInHand(
  cards: readonly CardWithState[],
  copies: ReadonlyMap<string, CopyProgress>,
  chosenId: string | undefined,
): CardWithState | undefined {
  const waiting =
    cards.find(({ standing }) => standing === 'open') ?? cards.find(({ standing }) => !isCopied(standing))
  const [firstId, setFirstId] = useState(waiting?.card.id)
  const progressOf = ({ offload }: CardWithState) => offload && copies.get(offload.id)
  const first = cards.find(({ card }) => card.id === firstId)
  // What was interrupted is only known once the copies of earlier visits are read.
  const interrupted = cards.find((entry) => progressOf(entry)?.stop === 'interrupted')
  if (interrupted && interrupted !== first && !(first && progressOf(first))) setFirstId(interrupted.card.id)
  return cards.find(({ card }) => card.id === chosenId) ?? first ?? waiting ?? cards[0]
}
