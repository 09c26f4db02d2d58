import { clamp } from './easing'

/** What moves by itself, such as a figure. */
export interface Moving {
  /** Draws one frame. Answers whether there is more to come. */
  update: (now: number) => boolean
}

/** A figure whose eyes follow the pointer. */
export interface Gazing extends Moving {
  drawing: { root: Pick<SVGSVGElement, 'getBoundingClientRect'> }
  gaze: { x: number; y: number }
}

const moving = new Set<Moving>()
const gazing = new Set<Gazing>()
const pointer = { x: 0, y: 0, changes: 0 }
let seenChanges = 0
let request = 0

export function updateMascotGaze(): void {
  if (seenChanges === pointer.changes || !gazing.size) return
  seenChanges = pointer.changes
  for (const figure of gazing) {
    const { left, top, width, height } = figure.drawing.root.getBoundingClientRect()
    if (!width || !height) continue
    const x = (pointer.x - (left + 0.5 * width)) / (0.5 * width)
    const y = (pointer.y - (top + 0.44 * height)) / (0.5 * height)
    figure.gaze = { x: clamp(x * 7, -6, 6), y: clamp(y * 6, -5, 5) }
  }
}

function runFrame(now: number): void {
  request = 0
  updateMascotGaze()
  for (const each of moving) {
    if (!each.update(now)) moving.delete(each)
  }
  if (moving.size) request = requestAnimationFrame(runFrame)
}

/** Draws frames of a figure as long as something of it moves: at rest it costs nothing. */
export function wake(each: Moving): void {
  moving.add(each)
  if (!request) request = requestAnimationFrame(runFrame)
}

export function stop(each: Moving): void {
  moving.delete(each)
}

const followPointer = ({ clientX, clientY }: PointerEvent): void => {
  pointer.x = clientX
  pointer.y = clientY
  pointer.changes += 1
  for (const figure of gazing) wake(figure)
}

/** Lets a figure follow the pointer with its eyes, and answers what ends that. */
export function trackGaze(figure: Gazing): () => void {
  if (!gazing.size) window.addEventListener('pointermove', followPointer, { passive: true })
  gazing.add(figure)
  return () => {
    gazing.delete(figure)
    if (!gazing.size) window.removeEventListener('pointermove', followPointer)
  }
}
