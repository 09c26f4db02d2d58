import { type RefObject, useEffect, useLayoutEffect, useRef, useState } from 'react'
import { type BoardView, boundsOf, fitView, type Point } from '@/data/preproduction/moodboard'
import { drawLive, lookAt } from './drawPlan'
import { drawingOf, type PlanContent, type PlanFrame, type Pose } from './frame'
import { type PlanPalette, readPalette } from './palette'
import { atOnce, createStillLayer } from './stillLayer'

/** What the canvas shows as long as no hand moves. */
export type StageContent = Pick<PlanFrame, 'images' | 'selected' | 'held'> & { content: PlanContent }

/** What changes while a hand moves: React hears of it only when the hand lets go. */
export interface StageMotion {
  view: BoardView
  poses: Map<string, Pose>
  isPlaying: boolean
  guides: NonNullable<PlanFrame['guides']>
  draft: NonNullable<PlanFrame['draft']> | null
  frame: NonNullable<PlanFrame['frame']> | null
  hovered: string | null
}

export type PlanStage = ReturnType<typeof createStage>

/**
 * Of a large plan, so many chosen things are drawn anew with each frame: once they are dragged, the picture behind them
 * is ready. Of more, and of small plans, only those are that move.
 */
const mostChosen = 20

function createStage(canvas: RefObject<HTMLCanvasElement | null>, latest: RefObject<StageContent>) {
  const motion: StageMotion = {
    view: { scale: 1, panX: 0, panY: 0 },
    poses: new Map(),
    isPlaying: false,
    guides: [],
    draft: null,
    frame: null,
    hovered: null,
  }
  const listeners = new Set<(motion: StageMotion) => void>()
  let waiting = 0
  let palette: PlanPalette | null = null
  const redraw = () => {
    if (!waiting) waiting = requestAnimationFrame(draw)
  }
  const still = createStillLayer(redraw)
  const size = () => ({
    width: canvas.current?.clientWidth ?? 0,
    height: canvas.current?.clientHeight ?? 0,
  })

  function draw() {
    waiting = 0
    const element = canvas.current
    const context = element?.getContext('2d')
    const { width, height } = size()
    if (!element || !context || !width || !height) return
    const ratio = Math.min(2, window.devicePixelRatio || 1)
    const wide = Math.round(width * ratio)
    const high = Math.round(height * ratio)
    if (element.width !== wide) element.width = wide
    if (element.height !== high) element.height = high
    palette ??= readPalette(element)
    const { content, selected, ...rest } = latest.current
    const frame: PlanFrame = { ...content, selected, ...rest, ...motion, width, height, palette }
    const isChosenLive = content.nodes.length > atOnce && selected.size <= mostChosen
    const live = new Set(isChosenLive ? selected : [])
    for (const key of motion.poses.keys()) live.add(key.split('/')[0] ?? key)
    still.paint(context, frame, live, ratio, [content, palette, rest.images, isChosenLive ? null : selected])
    lookAt(context, frame, ratio)
    drawLive(context, frame, live)
    for (const listener of listeners) listener(motion)
  }

  return {
    canvas,
    motion,
    /** Draws with the next frame, however often it is asked. */
    redraw,
    size,
    /** Hears of each picture, for what has to follow a hand without React. */
    subscribe(listener: (motion: StageMotion) => void): () => void {
      listeners.add(listener)
      return () => void listeners.delete(listener)
    },
    fit() {
      const { nodes, ppm } = latest.current.content
      const boxes = nodes.map((node) => {
        const { width, height } = drawingOf(node, false, ppm)
        return { width, height, x: node.x - width / 2, y: node.y - height / 2, rotation: node.rotation }
      })
      const room = size()
      motion.view = boundsOf(boxes)
        ? fitView(boxes, room, 3)
        : { scale: 1, panX: room.width / 2, panY: room.height / 2 }
      redraw()
    },
    /** Moves the view just so far that a place is on it. */
    reveal({ x, y }: Point) {
      const { width, height } = size()
      const { scale, panX, panY } = motion.view
      const edge = Math.min(70, width / 4, height / 4)
      const into = (at: number, length: number) => Math.min(length - edge, Math.max(edge, at)) - at
      const dx = into(x * scale + panX, width)
      const dy = into(y * scale + panY, height)
      if (!dx && !dy) return
      motion.view = { scale, panX: panX + dx, panY: panY + dy }
      redraw()
    },
    images: () => latest.current.images,
    /** Another look has other colours. */
    refresh() {
      palette = null
      redraw()
    },
    close() {
      cancelAnimationFrame(waiting)
      waiting = 0
      still.close()
    },
  }
}

/** The canvas of a plan with its view. It draws by itself when content, size or look change. */
export function usePlanStage(shown: StageContent): PlanStage {
  const canvas = useRef<HTMLCanvasElement>(null)
  const latest = useRef(shown)
  latest.current = shown
  const [stage] = useState(() => createStage(canvas, latest))

  useLayoutEffect(() => stage.fit(), [stage])
  useEffect(() => stage.redraw())
  useEffect(() => {
    const element = canvas.current
    if (!element) return
    const sizes = new ResizeObserver(stage.redraw)
    sizes.observe(element)
    const looks = new MutationObserver(stage.refresh)
    looks.observe(document.documentElement, { attributeFilter: ['data-theme', 'class', 'style'] })
    void document.fonts?.ready.then(stage.refresh)
    return () => {
      sizes.disconnect()
      looks.disconnect()
      stage.close()
    }
  }, [stage])
  return stage
}
