/*
 * Turns key presses on a card's name into moves of the focus, selection or deletion. The grid is
 * measured from the page at each vertical arrow, so no column count has to be kept.
 */
import type { KeyboardEvent } from 'react'
import type { Board } from './boardContext'

/** How many cards stand beside each other. */
function columnsOf(cards: readonly HTMLElement[]): number {
  // Cards with tops 0, 0, 0 and 220 give 3, the index of the first card in the second row. A
  // single row counts all its cards.
  const wrapped = cards.findIndex((card) => card.offsetTop > (cards[0]?.offsetTop ?? 0))
  return wrapped < 0 ? cards.length : wrapped
}

/** On a card's name: arrows go to its neighbours, Space selects, Delete pressed twice deletes. */
export function handleCardKeys(
  event: KeyboardEvent<HTMLElement>,
  board: Pick<Board, 'toggle' | 'initDelete'>,
) {
  const card = (event.target as Element).closest<HTMLElement>('h2 a') && findCard(event.target as Element)
  const id = card?.dataset.project
  if (!id || event.ctrlKey || event.metaKey || event.altKey) return
  if (event.key === ' ') board.toggle(id)
  else if (event.key === 'Delete' || event.key === 'Backspace') board.initDelete(id)
  else {
    const cards = [...event.currentTarget.children] as HTMLElement[]
    const columns = event.key === 'ArrowUp' || event.key === 'ArrowDown' ? columnsOf(cards) : 1
    const steps: Record<string, number> = {
      ArrowRight: 1,
      ArrowLeft: -1,
      ArrowDown: columns,
      ArrowUp: -columns,
    }
    const step = steps[event.key]
    const next = step && cards[cards.indexOf(card) + step]
    // Other keys and steps past either end stop here, before preventDefault, so the browser still
    // handles Tab or scrolling.
    if (!next) return
    next.querySelector<HTMLElement>('h2 a')?.focus()
  }
  event.preventDefault()
}

export const findCard = (element: Element) => element.closest<HTMLElement>('[data-project]')
