export interface PanelPlacementInput {
  /** The field's box in the viewport. */
  anchorRect: { top: number; bottom: number }
  /** The height of the panel; 0 while it is not known yet. */
  panelHeight?: number
  viewportHeight?: number
  /** The gap between field and panel, in pixels. */
  gap?: number
  /** Pixels kept free at the edge of the viewport. */
  margin?: number
}

export interface PanelPlacement {
  top: number
  openUp: boolean
}

/** The height of the window, without what an on-screen keyboard covers. */
export function visibleHeight(): number {
  if (typeof window === 'undefined') return 0
  const { visualViewport: viewport, innerHeight } = window
  return viewport ? Math.min(innerHeight, viewport.offsetTop + viewport.height) : innerHeight
}

/** Places a panel below its field, or above it where only there is enough room. */
export function computeAnchoredPanelPosition({
  anchorRect,
  panelHeight = 0,
  viewportHeight = visibleHeight(),
  gap = 4,
  margin = 8,
}: PanelPlacementInput): PanelPlacement {
  const below = viewportHeight - anchorRect.bottom
  const above = anchorRect.top
  const openUp = panelHeight > 0 && below < panelHeight + margin && above > below
  return {
    openUp,
    top: openUp ? Math.max(margin, anchorRect.top - panelHeight - gap) : anchorRect.bottom + gap,
  }
}

export { computeAnchoredPanelPosition as computePanelPosition }
