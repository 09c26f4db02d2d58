/*
 * Checks which card the hook takes in hand when no id is given: an interrupted or failed one has
 * precedence, and the pick outlasts a change in the copies.
 */
import { renderHook } from '@testing-library/react'
import { expect, it } from 'vitest'
import type { CopyProgress } from '@/data/offloads'
import type { CardWithState } from '../cards/useDayCards'
import { useCardInHand } from './useCardInHand'

/**
 * Cards that aren't open get an offload with the card's own id, so the copies below can be keyed
 * by card id.
 */
const cardOf = (id: string, standing: CardWithState['standing']) =>
  ({ card: { id }, standing, ...(standing !== 'open' && { offload: { id } }) }) as CardWithState
const copiesOf = (stops: Record<string, string | null>) =>
  new Map(Object.entries(stops).map(([id, stop]) => [id, { id, stop } as CopyProgress]))

it('takes an interrupted card in hand as soon as it is known, and keeps it while it goes on', () => {
  // One hook instance is rendered again throughout, since keeping a card can only show across
  // renders.
  const { result, rerender } = renderHook(
    ({ cards, copies }) => useCardInHand(cards, copies, undefined)?.card.id,
    { initialProps: { cards: [cardOf('A001', 'busy'), cardOf('A002', 'open')], copies: copiesOf({}) } },
  )
  expect(result.current).toBe('A002')
  // Two cards are interrupted at once, and the first in the list is expected.
  const broken = [cardOf('A001', 'bad'), cardOf('A002', 'open'), cardOf('A003', 'bad')]
  rerender({ cards: broken, copies: copiesOf({ A001: 'interrupted', A003: 'interrupted' }) })
  expect(result.current).toBe('A001')
  // Now only A003 is still interrupted. A fresh pick by interruption would move there, so staying
  // on A001 shows that the card is kept.
  rerender({ cards: broken, copies: copiesOf({ A001: null, A003: 'interrupted' }) })
  expect(result.current).toBe('A001')
})

it('takes a card whose copy failed before one that is safe', () => {
  // The safe card stands first, so taking the first of the list would fail.
  const cards = [cardOf('A001', 'safe'), cardOf('A002', 'stopped')]
  const { result } = renderHook(() => useCardInHand(cards, copiesOf({}), undefined)?.card.id)
  expect(result.current).toBe('A002')
})
