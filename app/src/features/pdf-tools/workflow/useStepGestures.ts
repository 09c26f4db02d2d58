/*
 * Turns pointer events on the canvas into changes of the open workflow. A press decides from the
 * data attributes under it whether to pan, move a step or draw a line; moves carry that on, and
 * release or cancel ends it. Positions and edges are read afresh from the store at each event. A
 * drawn line is only a draft until it is released over another step.
 */
import { type PointerEvent, type RefObject, useRef, useState } from 'react'
import { type BoardView, type Point, toBoard } from '@/data/preproduction/moodboard'
import { translate } from '@/i18n'
import { useCanvasGestures } from '@/shared/hooks/ui/useCanvasGestures'
import { showToast } from '@/shared/services/showToast'
import { outOf } from './logic/edgePath'
import { getOpenWorkflow, moveStep, selectStep, toggleEdge } from './openWorkflow'

type Gesture = { kind: 'pan' } | { kind: 'move'; id: string; at: Point } | { kind: 'connect'; source: string }

/** Steps keep to the dots of the canvas. */
const toGrid = ({ x, y }: Point): Point => ({ x: Math.round(x / 10) * 10, y: Math.round(y / 10) * 10 })

const stepAt = (element: Element | null) => element?.closest<HTMLElement>('[data-step]')?.dataset.step

/**
 * `toggleEdge` answers false only for a ring, so the warning fits each refusal.
 */
export function connect(source: string, target: string): void {
  if (!toggleEdge(source, target)) {
    showToast({
      type: 'warning',
      message: translate('workflowEditor.noRing', 'Results can’t come back to an earlier step.'),
    })
  }
}

interface StepGestureOptions {
  canvas: RefObject<HTMLDivElement | null>
  view: BoardView
  setView: (change: (view: BoardView) => BoardView) => void
}

/** Steps are moved, connected from side to side, and parted by pulling a line off. */
export function useStepGestures({ canvas, view, setView }: StepGestureOptions) {
  // A ref, because moves must see the gesture at once and needn't render anything; the draft is
  // state, because it is drawn.
  const gesture = useRef<Gesture>(null)
  /** The line that somebody draws. */
  const [draft, setDraft] = useState<{ from: Point; to: Point } | null>(null)
  const hands = useCanvasGestures({ element: canvas, changeView: setView, onTwist: () => {} })
  const placeOf = (id: string) => getOpenWorkflow().nodes.find((node) => node.id === id)?.position

  const begin = (source: string, event: PointerEvent) => {
    const position = placeOf(source)
    if (!position) return
    gesture.current = { kind: 'connect', source }
    setDraft({ from: outOf(position), to: toBoard(hands.placeOf(event), view) })
  }
  const drop = () => {
    gesture.current = null
    setDraft(null)
  }
  return {
    draft,
    handlers: {
      onPointerDown(event: PointerEvent) {
        const target = event.target as Element
        if (target.closest('[data-still]')) return
        // A press that isn't taken also ends the gesture under way, so a half-drawn line
        // disappears.
        if (!hands.press(event)) return drop()
        const id = stepAt(target)
        const port = target.closest<HTMLElement>('[data-port]')?.dataset.port
        // Even a press on a step pans when the view is wanted. The selection is cleared only
        // beside the steps.
        if (!id || hands.wantsView(event)) {
          gesture.current = { kind: 'pan' }
          if (!id) selectStep(null)
        } else if (port === 'out') begin(id, event)
        else {
          // On any port but 'out', this finds the line that was connected last, as new edges go to
          // the end. Without one, the step itself is moved.
          const last = port && getOpenWorkflow().edges.findLast((edge) => edge.target === id)
          const at = placeOf(id)
          if (last) {
            // The edge is there, so this removes it, and the line then hangs on the pointer from
            // its old source. Dropped over nothing, it stays removed.
            toggleEdge(last.source, id)
            begin(last.source, event)
          } else if (at) {
            selectStep(id)
            gesture.current = { kind: 'move', id, at }
          }
        }
      },
      onPointerMove(event: PointerEvent) {
        const by = hands.follow(event)
        const now = gesture.current
        if (!by || !now) return
        if (now.kind === 'pan') hands.panBy(by.x, by.y)
        else if (now.kind === 'connect')
          setDraft((before) => before && { ...before, to: toBoard(hands.placeOf(event), view) })
        else {
          // Sums up the exact position beside the rounded one in the store. At scale 1, two moves
          // of 3 from 0 give 3 and 6, so the step goes to 10; added to the rounded position, each
          // would fall back to 0.
          now.at = { x: now.at.x + by.x / view.scale, y: now.at.y + by.y / view.scale }
          const next = toGrid(now.at)
          const before = placeOf(now.id)
          // Moves that stay at the same dot write nothing, so a mere click doesn't mark the
          // workflow as changed.
          if (before && (next.x !== before.x || next.y !== before.y)) moveStep(now.id, next)
        }
      },
      onPointerUp(event: PointerEvent) {
        const now = gesture.current
        // `release` stands first so that it is called for every gesture, not only for lines.
        if (hands.release(event) === 'single' && now?.kind === 'connect') {
          // A touch stays bound to the element where it began, so the event's target wouldn't tell
          // where it ended.
          const target = stepAt(document.elementFromPoint(event.clientX, event.clientY))
          // Drawing a line that is already there must do nothing, since `connect` would part the
          // two steps.
          const isThere = getOpenWorkflow().edges.some(
            (edge) => edge.source === now.source && edge.target === target,
          )
          if (target && target !== now.source && !isThere) connect(now.source, target)
        }
        drop()
      },
      onPointerCancel(event: PointerEvent) {
        hands.release(event)
        drop()
      },
    },
  }
}
