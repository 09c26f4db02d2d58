import { type FocusEvent, type KeyboardEvent, useEffect, useRef } from 'react'
import type { Board } from '../boardContext'

const nameIn = (card: Element | null | undefined) => card?.querySelector<HTMLElement>('h2 a')

export const findCard = (element: Element) => element.closest<HTMLElement>('[data-project]')

/** How many cards stand beside each other. */
function columnsOf(cards: readonly HTMLElement[]): number {
  const wrapped = cards.findIndex((card) => card.offsetTop > (cards[0]?.offsetTop ?? 0))
  return wrapped < 0 ? cards.length : wrapped
}

/** On a card's name: arrows go to its neighbours, with Shift they select, as Space does; Delete pressed twice deletes. */
export function useCardKeys(
  { toggle, initDelete }: Pick<Board, 'toggle' | 'initDelete'>,
  cards: unknown,
  isSelecting: boolean,
) {
  const list = useRef<HTMLUListElement>(null)
  const place = useRef(-1)
  const cardElements = () => [...(list.current?.children ?? [])] as HTMLElement[]

  // A card that goes takes the focus with it: the one in its place gets it.
  // biome-ignore lint/correctness/useExhaustiveDependencies: other cards are the reason to look
  useEffect(() => {
    if (place.current < 0 || document.activeElement !== document.body) return
    const elements = cardElements()
    nameIn(elements[place.current] ?? elements.at(-1))?.focus({ preventScroll: true })
  }, [cards])

  const move = (card: HTMLElement, id: string, { key, shiftKey }: KeyboardEvent) => {
    const elements = cardElements()
    const columns = key === 'ArrowUp' || key === 'ArrowDown' ? columnsOf(elements) : 1
    const steps: Record<string, number> = {
      ArrowRight: 1,
      ArrowLeft: -1,
      ArrowDown: columns,
      ArrowUp: -columns,
    }
    const next = steps[key] ? elements[elements.indexOf(card) + steps[key]] : undefined
    if (!next) return false
    nameIn(next)?.focus()
    if (shiftKey && next.dataset.project) {
      if (!isSelecting) toggle(id)
      toggle(next.dataset.project, { shiftKey })
    }
    return true
  }

  return {
    ref: list,
    onFocus: ({ target }: FocusEvent) => {
      const card = findCard(target)
      if (card) place.current = cardElements().indexOf(card)
    },
    onKeyDown: (event: KeyboardEvent) => {
      const name = event.target as Element
      const card = findCard(name)
      const id = card?.dataset.project
      if (!id || !name.matches('h2 a') || event.ctrlKey || event.metaKey || event.altKey) return
      if (event.key === ' ') toggle(id, event)
      else if (event.key === 'Delete' || event.key === 'Backspace') initDelete(id)
      else if (!move(card, id, event)) return
      event.preventDefault()
    },
  }
}
