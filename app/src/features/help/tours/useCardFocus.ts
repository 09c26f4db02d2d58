import { type RefObject, useEffect, useRef } from 'react'
import { findFocusable } from '@/shared/utils/focusable'
import { findTarget } from './tourTarget'

/**
 * The Tab key leads from what is lit to the card, as if it stood there. Who went on by the card's buttons, which a
 * step that waits lacks, gets to what is lit.
 */
export function useCardFocus(
  card: RefObject<HTMLElement | null>,
  stepId: string | undefined,
  target: string | undefined,
): void {
  const wasInCard = useRef(false)
  useEffect(() => {
    const follow = () => {
      wasInCard.current = card.current?.contains(document.activeElement) ?? false
    }
    const lead = (event: KeyboardEvent) => {
      const lit = event.key === 'Tab' && !event.defaultPrevented && target ? findTarget(target) : undefined
      if (!lit || !card.current) return
      const inside = [lit, ...findFocusable(lit)].filter((element) => element.tabIndex >= 0)
      const own = findFocusable(card.current)
      const from = event.shiftKey ? own[0] : inside.at(-1)
      const to = event.shiftKey ? inside.at(-1) : own.at(-1)
      if (document.activeElement !== from || !to) return
      event.preventDefault()
      to.focus({ preventScroll: true })
    }
    document.addEventListener('focusin', follow)
    document.addEventListener('keydown', lead)
    return () => {
      document.removeEventListener('focusin', follow)
      document.removeEventListener('keydown', lead)
    }
  }, [card, target])

  // biome-ignore lint/correctness/useExhaustiveDependencies: once for each step
  useEffect(() => {
    if (!wasInCard.current || card.current?.contains(document.activeElement)) return
    wasInCard.current = false
    const lit = target && findTarget(target)
    const field = lit && (lit.tabIndex >= 0 ? lit : findFocusable(lit)[0])
    // A field would bring up the keyboard of a phone.
    if (field && !window.matchMedia('(pointer: coarse)').matches) field.focus({ preventScroll: true })
  }, [stepId])
}
