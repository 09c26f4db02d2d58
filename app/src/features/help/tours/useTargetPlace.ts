import { useEffect, useEffectEvent, useLayoutEffect, useState } from 'react'
import { flushSync } from 'react-dom'
import {
  chooseTooltipSide,
  computeTooltipPosition,
  getSafeAreaBottomInset,
  type TooltipSide,
} from '../hooks/tourGeometry'
import { bringIntoView, findTarget } from './tourTarget'

/** How long a page may take to show what a step is about. */
const patience = 5000
/** How often the target is looked for, in milliseconds, besides each scroll. */
const interval = 150

export interface TargetPlace {
  targetRect: DOMRect | null
  tooltipSide: TooltipSide
  tooltipPos: { top: number; left: number }
  state: 'searching' | 'there' | 'missing'
}

const cardBox = () => document.querySelector('.tour-card')?.getBoundingClientRect()

/** `keptFree` is what the card must not cover: the target, or all of the menu in which it stands. */
function placeCard(
  targetRect: DOMRect | null,
  state: TargetPlace['state'],
  keptFree = targetRect,
): TargetPlace {
  const { width, height } = cardBox() ?? {}
  const { innerWidth, innerHeight } = window
  const middle = new DOMRect(innerWidth / 2, innerHeight / 2 - (height ?? 0) / 2, 0, 0)
  const tooltipSide = keptFree
    ? chooseTooltipSide(keptFree, innerWidth, innerHeight - getSafeAreaBottomInset(), {
        ...(width && { tooltipW: width }),
        ...(height && { tooltipH: height }),
      })
    : 'bottom'
  const tooltipPos = computeTooltipPosition(keptFree ?? middle, tooltipSide, width, height)
  return { targetRect, tooltipSide, tooltipPos, state }
}

const sameBox = (a: DOMRect | null, b: DOMRect | null) =>
  a === b || (a && b && a.top === b.top && a.left === b.left && a.width === b.width && a.height === b.height)

/** Finds what a step is about, and follows it while the page scrolls, grows or turns. */
export function useTargetPlace(stepKey: string, target: string | undefined): TargetPlace {
  const [place, setPlace] = useState<TargetPlace>(() => placeCard(null, 'searching'))

  const measure = useEffectEvent((isLate: boolean) => {
    const element = target ? findTarget(target) : undefined
    const rect = element?.getBoundingClientRect() ?? null
    const menu = element?.closest('[role="menu"]')?.getBoundingClientRect()
    const next = placeCard(rect, !target || rect ? 'there' : isLate ? 'missing' : 'searching', menu ?? rect)
    const isSame =
      next.state === place.state &&
      sameBox(next.targetRect, place.targetRect) &&
      next.tooltipPos.top === place.tooltipPos.top &&
      next.tooltipPos.left === place.tooltipPos.left
    if (!isSame) setPlace(next)
  })

  // biome-ignore lint/correctness/useExhaustiveDependencies: each step looks anew, also for the same thing
  useLayoutEffect(() => {
    const since = Date.now()
    let wasFound = false
    const look = () => {
      const element = target && !wasFound && findTarget(target)
      if (element) {
        wasFound = true
        bringIntoView(element, (cardBox()?.height ?? 0) + 40)
      }
      measure(wasFound || Date.now() - since > patience)
    }
    look()
    const timer = setInterval(look, interval)
    // At once, so that the light moves in the same frame as the page.
    const follow = () => flushSync(look)
    window.addEventListener('scroll', follow, true)
    window.addEventListener('resize', follow)
    window.visualViewport?.addEventListener('resize', follow)
    return () => {
      clearInterval(timer)
      window.removeEventListener('scroll', follow, true)
      window.removeEventListener('resize', follow)
      window.visualViewport?.removeEventListener('resize', follow)
    }
  }, [stepKey, target])

  // The text of the card has another height by now.
  // biome-ignore lint/correctness/useExhaustiveDependencies: once for each step
  useEffect(() => {
    const frame = requestAnimationFrame(() => measure(false))
    return () => cancelAnimationFrame(frame)
  }, [stepKey])
  return place
}
