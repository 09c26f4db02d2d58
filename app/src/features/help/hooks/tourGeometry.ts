import { visibleHeight } from '@/shared/utils/anchoredPanel'

export type TooltipSide = 'bottom' | 'top' | 'right' | 'left'
export type TargetRect = Pick<DOMRect, 'top' | 'left' | 'right' | 'bottom' | 'width' | 'height'>

interface CardSize {
  tooltipW?: number
  tooltipH?: number
}

/** The width in pixels; `TourTooltipCard.css` has the same. */
export const TOOLTIP_WIDTH = 340
export const TOOLTIP_HEIGHT = 220
export const TOOLTIP_GAP = 12
export const TARGET_PADDING = 4
export const VIEWPORT_MARGIN = 12
export const ARROW_EDGE_INSET = 16

/** The first side with enough room, or else the one that lacks least. */
export function chooseTooltipSide(
  target: TargetRect,
  viewportWidth: number,
  viewportHeight: number,
  { tooltipW = TOOLTIP_WIDTH, tooltipH = TOOLTIP_HEIGHT }: CardSize,
): TooltipSide {
  const around = TOOLTIP_GAP + TARGET_PADDING + VIEWPORT_MARGIN
  const candidates: { side: TooltipSide; space: number; need: number }[] = [
    { side: 'bottom', space: viewportHeight - target.bottom, need: tooltipH + around },
    { side: 'top', space: target.top, need: tooltipH + around },
    { side: 'right', space: viewportWidth - target.right, need: tooltipW + around },
    { side: 'left', space: target.left, need: tooltipW + around },
  ]
  const fitting = candidates.find(({ space, need }) => space >= need)
  const [best] = candidates.toSorted((a, b) => b.space / b.need - a.space / a.need)
  return (fitting ?? best)?.side ?? 'bottom'
}

const clamp = (value: number, least: number, most: number) => Math.max(least, Math.min(value, most))

/** Where the card's corner stands, inside what an on-screen keyboard leaves of the window. */
export function computeTooltipPosition(
  target: TargetRect,
  side: string,
  width = TOOLTIP_WIDTH,
  height = TOOLTIP_HEIGHT,
): { top: number; left: number } {
  const away = TARGET_PADDING + TOOLTIP_GAP
  const centered = {
    left: target.left + target.width / 2 - width / 2,
    top: target.top + target.height / 2 - height / 2,
  }
  const places: Record<TooltipSide, { top: number; left: number }> = {
    bottom: { top: target.bottom + away, left: centered.left },
    top: { top: target.top - away - height, left: centered.left },
    right: { top: centered.top, left: target.right + away },
    left: { top: centered.top, left: target.left - away - width },
  }
  const { top, left } = Object.hasOwn(places, side)
    ? places[side as TooltipSide]
    : { top: target.bottom + away, left: target.left - TARGET_PADDING }
  return {
    top: clamp(top, VIEWPORT_MARGIN, visibleHeight() - height - VIEWPORT_MARGIN),
    left: clamp(left, VIEWPORT_MARGIN, window.innerWidth - width - VIEWPORT_MARGIN),
  }
}

/** Where on the card's edge the arrow points at the middle of the target. */
export function computeArrowOffset(
  side: string,
  target: TargetRect | null | undefined,
  cardLeft: number,
  cardTop: number,
  { tooltipW = TOOLTIP_WIDTH, tooltipH = TOOLTIP_HEIGHT }: CardSize,
): { left: number; top: number } | null {
  if (!target) return null
  const along = (middle: number, size: number) =>
    clamp(middle, ARROW_EDGE_INSET, Math.max(ARROW_EDGE_INSET, size - ARROW_EDGE_INSET))
  if (side === 'bottom' || side === 'top')
    return { left: along(target.left + target.width / 2 - cardLeft, tooltipW), top: 0 }
  if (side === 'right' || side === 'left')
    return { left: 0, top: along(target.top + target.height / 2 - cardTop, tooltipH) }
  return null
}

const inset = { key: '', value: 0 }

/** The strip at the bottom that a phone keeps for itself. Measuring lays out the page, so once for each size. */
export function getSafeAreaBottomInset(): number {
  if (typeof window === 'undefined' || typeof document === 'undefined' || !document.body) return 0
  const key = `${Math.round(window.innerWidth)}x${Math.round(window.innerHeight)}`
  if (inset.key !== key) Object.assign(inset, { key, value: measureInset() })
  return inset.value
}

function measureInset(): number {
  try {
    const probe = document.createElement('div')
    probe.style.cssText =
      'position:fixed;bottom:0;left:0;width:0;height:env(safe-area-inset-bottom,0px);pointer-events:none;visibility:hidden'
    document.body.append(probe)
    const { height } = probe.getBoundingClientRect()
    probe.remove()
    return Number.isFinite(height) ? height : 0
  } catch {
    return 0 // The browser has no such strips.
  }
}
