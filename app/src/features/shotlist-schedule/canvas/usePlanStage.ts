/*
 * Keeps a plan's canvas, its view and the fleeting state of a drag in one object that lasts as
 * long as the component. Callers change motion in place and ask for a redraw; the next animation
 * frame merges motion with the latest content and draws both. New content arrives with a render, a
 * new size or look through observers, and all of these end in the same redraw.
 */
import { type RefObject, useEffect, useLayoutEffect, useRef } from 'react'
import { type BoardView, boundsOf, fitView } from '@/data/preproduction/moodboard'
import { drawingOf, drawPlan, type PlanFrame, type Pose } from './drawPlan'
import { readPalette } from './planPalette'

export type StageContent = Omit<
  PlanFrame,
  'view' | 'width' | 'height' | 'palette' | 'poses' | 'guides' | 'draft'
>

/** What changes while a hand moves: React hears of it only when the hand lets go. */
export interface StageMotion {
  view: BoardView
  poses: Map<string, Pose>
  guides: PlanFrame['guides']
  draft: PlanFrame['draft']
  hovered: string | null
}

export interface PlanStage {
  canvas: RefObject<HTMLCanvasElement | null>
  motion: StageMotion
  /** Draws with the next frame, however often it is asked. */
  redraw: () => void
  fit: () => void
  size: () => { width: number; height: number }
}

/** The canvas of a plan with its view. It draws by itself when content, size or look change. */
export function usePlanStage(content: StageContent, onDrawn?: (view: BoardView) => void): PlanStage {
  const canvas = useRef<HTMLCanvasElement>(null)
  const latest = useRef({ content, onDrawn })
  latest.current = { content, onDrawn }
  const stage = useRef<PlanStage>(null)
  if (!stage.current) {
    const motion: StageMotion = {
      view: { scale: 1, panX: 0, panY: 0 },
      poses: new Map(),
      guides: [],
      draft: null,
      hovered: null,
    }
    let waiting = 0
    const size = () => ({
      width: canvas.current?.clientWidth ?? 0,
      height: canvas.current?.clientHeight ?? 0,
    })
    const draw = () => {
      // Reset first, so that a redraw asked for during the drawing gets a frame of its own.
      waiting = 0
      const element = canvas.current
      const context = element?.getContext('2d')
      const { width, height } = size()
      if (!element || !context || !width || !height) return
      // At most two device pixels for each CSS pixel: 800 wide at a ratio of 3 gives 1600, not
      // 2400, which bounds the work of drawing.
      const ratio = Math.min(2, window.devicePixelRatio || 1)
      const [wide, high] = [Math.round(width * ratio), Math.round(height * ratio)]
      // Setting a canvas's width clears it, even to the same value, so it is set only on a change.
      if (element.width !== wide) element.width = wide
      if (element.height !== high) element.height = high
      // motion is spread after the content, so its fields win where both have one.
      const frame: PlanFrame = {
        ...latest.current.content,
        ...motion,
        width,
        height,
        palette: readPalette(element),
      }
      drawPlan(context, frame, ratio)
      latest.current.onDrawn?.(motion.view)
    }
    const redraw = () => {
      if (!waiting) waiting = requestAnimationFrame(draw)
    }
    stage.current = {
      canvas,
      motion,
      redraw,
      size,
      fit() {
        const { nodes, ppm } = latest.current.content
        const boxes = nodes.map((node) => {
          const { width, height } = drawingOf(node, false, ppm)
          return { width, height, x: node.x - width / 2, y: node.y - height / 2, rotation: node.rotation }
        })
        const room = size()
        // An empty plan has no bounds to fit: its origin goes to the middle of the canvas at scale
        // 1.
        motion.view = boundsOf(boxes)
          ? fitView(boxes, room, 3)
          : { scale: 1, panX: room.width / 2, panY: room.height / 2 }
        redraw()
      },
    }
  }
  const { redraw, fit } = stage.current

  // biome-ignore lint/correctness/useExhaustiveDependencies: once, when the plan opens
  useLayoutEffect(fit, [])
  // Without dependencies this runs after each render, which is how new content reaches the canvas;
  // a frame that is already waiting serves for several calls.
  useEffect(() => redraw())
  useEffect(() => {
    const element = canvas.current
    if (!element) return
    const sizes = new ResizeObserver(redraw)
    sizes.observe(element)
    // Another look has other colours.
    const looks = new MutationObserver(redraw)
    looks.observe(document.documentElement, { attributeFilter: ['data-theme', 'class'] })
    void document.fonts?.ready.then(redraw)
    return () => {
      sizes.disconnect()
      looks.disconnect()
    }
  }, [redraw])
  return stage.current
}
