import type { BoardView } from '@/data/preproduction/moodboard'
import { drawStill, lookAt } from './drawPlan'
import type { PlanFrame } from './frame'

interface Layer {
  context: CanvasRenderingContext2D
  view: BoardView
  /** What the picture was drawn from: with anything else it is out of date. */
  source: readonly unknown[]
}

/** How far the picture reaches beyond each edge of the screen, as a part of that side. */
const margin = 0.25
/** How much of that is left when the next picture is begun. */
const reserve = 0.05
/** How many things are drawn within a frame; more of them are spread over several. */
export const atOnce = 150
const budgetMs = 5
/** While fingers zoom, the picture is only stretched. */
const restMs = 120
const stretch = { min: 0.6, max: 1.8 }

/**
 * Keeps what stands still as a picture: while somebody looks around or drags a thing, each frame only copies it. A new
 * one is made while the old one is still shown.
 */
export function createStillLayer(redraw: () => void) {
  let shown: Layer | null = null
  let next: { layer: Layer; pieces: Generator<void, void> } | null = null
  let spare: HTMLCanvasElement | null = null
  let lastView: BoardView | null = null
  let movedAt = 0
  let rest = 0

  function begin(frame: PlanFrame, live: ReadonlySet<string>, ratio: number, source: readonly unknown[]) {
    const { view, width, height } = frame
    const canvas = spare ?? document.createElement('canvas')
    spare = null
    const wide = width * (1 + 2 * margin)
    const high = height * (1 + 2 * margin)
    canvas.width = Math.round(wide * ratio)
    canvas.height = Math.round(high * ratio)
    const context = canvas.getContext('2d')
    if (!context) return
    const shifted = { ...view, panX: view.panX + width * margin, panY: view.panY + height * margin }
    const larger = { ...frame, view: shifted, width: wide, height: high }
    lookAt(context, larger, ratio)
    next = { layer: { context, view: shifted, source }, pieces: drawStill(context, larger, live) }
  }

  function isGood({ view, source }: Layer, frame: PlanFrame, wanted: readonly unknown[], isLarge: boolean) {
    if (wanted.some((value, index) => value !== source[index])) return false
    const factor = frame.view.scale / view.scale
    if (factor !== 1) {
      const isResting = performance.now() - movedAt >= restMs
      return isLarge && !isResting && factor > stretch.min && factor < stretch.max
    }
    const isWithin = (moved: number, side: number) =>
      moved <= -reserve * side && moved >= (reserve - 2 * margin) * side
    return (
      isWithin(frame.view.panX - view.panX, frame.width) &&
      isWithin(frame.view.panY - view.panY, frame.height)
    )
  }

  return {
    paint(
      context: CanvasRenderingContext2D,
      frame: PlanFrame,
      live: ReadonlySet<string>,
      ratio: number,
      content: readonly unknown[],
    ): void {
      const { view, width, height } = frame
      const isLarge = frame.nodes.length > atOnce
      if (view !== lastView) {
        lastView = view
        movedAt = performance.now()
        window.clearTimeout(rest)
        if (isLarge) rest = window.setTimeout(redraw, restMs + 10)
      }
      const source = [...content, width, height, ratio, [...live].join()]
      const latest = next?.layer ?? shown
      // A picture that is nearly ready is worth finishing, unless it shows something else.
      if (!latest || !isGood(latest, frame, source, isLarge)) begin(frame, live, ratio, source)
      const deadline = shown && isLarge ? performance.now() + budgetMs : Number.POSITIVE_INFINITY
      while (next) {
        if (next.pieces.next().done) {
          spare = shown?.context.canvas ?? null
          shown = next.layer
          next = null
        } else if (performance.now() > deadline) break
      }
      if (next) redraw()
      if (!shown) return
      const factor = view.scale / shown.view.scale
      const { canvas } = shown.context
      const left = (view.panX - shown.view.panX * factor) * ratio
      const top = (view.panY - shown.view.panY * factor) * ratio
      const wide = canvas.width * factor
      const high = canvas.height * factor
      context.resetTransform()
      if (left > 0 || top > 0 || left + wide < width * ratio || top + high < height * ratio) {
        context.fillStyle = frame.palette.color(frame.isPlot ? 'plan-floor' : 'surface-sunken')
        context.fillRect(0, 0, width * ratio, height * ratio)
      }
      // Whole pixels are copied much faster than those between two.
      if (factor === 1) context.drawImage(canvas, Math.round(left), Math.round(top))
      else context.drawImage(canvas, left, top, wide, high)
    },
    close: () => window.clearTimeout(rest),
  }
}
