/*
 * Turns a pointer drag over a page into a new mark. A press puts the first point into `drawn`,
 * moves add more through `note`, and the release reports the mark and empties the list, while a
 * cancelled pointer only empties it. Preview and result both come from `shapeOf`, so they agree.
 */
import { type PointerEvent, useRef, useState } from 'react'
import { markerOpacity, pathOf, type ShapeMark } from '@/data/pdf-tools'
import type { PageShape } from '../shell/LargePage'
import './DrawLayer.css'

type Point = readonly [number, number]
type Look = Pick<ShapeMark, 'kind' | 'color' | 'thickness'>

interface DrawLayerProps {
  look: Look
  shape: PageShape
  onDraw: (mark: Look & Pick<ShapeMark, 'x' | 'y' | 'width' | 'height' | 'points'>) => void
}

/** A stroke or a dragged shape within its box. */
function shapeOf(look: Look, drawn: readonly Point[]) {
  const isStroke = look.kind === 'pen' || look.kind === 'marker'
  const [first = [0, 0]] = drawn
  // A stroke keeps all its points, any other kind only where the drag began and where it is now.
  const path = isStroke ? drawn : [first, drawn.at(-1) ?? first]
  const left = Math.min(...path.map(([x]) => x))
  const top = Math.min(...path.map(([, y]) => y))
  // A level line has no height, but its box needs one.
  const width = Math.max(1, Math.max(...path.map(([x]) => x)) - left)
  const height = Math.max(1, Math.max(...path.map(([, y]) => y)) - top)
  // Points are parts of the box in the order drawn, so a line keeps its direction: from (100, 50)
  // to (40, 90) gives a box of 60 by 40 at (40, 50), with points (1, 0) and (0, 1).
  const points = path.map(([x, y]) => [(x - left) / width, (y - top) / height] as const)
  return { ...look, x: left, y: top, width, height, points }
}

/** Lies over the page while somebody draws. */
export function DrawLayer({ look, shape, onDraw }: DrawLayerProps) {
  const drawn = useRef<Point[]>([])
  const [path, setPath] = useState('')
  const note = (event: PointerEvent<HTMLDivElement>) => {
    const box = event.currentTarget.getBoundingClientRect()
    const scale = shape.width / box.width
    // Browsers merge quick moves into one event, and the merged points keep a curve smooth.
    // Without them the event itself counts.
    const points = event.nativeEvent.getCoalescedEvents?.() ?? []
    for (const { clientX, clientY } of points.length ? points : [event])
      drawn.current.push([(clientX - box.left) * scale, (clientY - box.top) * scale])
    setPath(pathOf({ id: '', page: 0, ...shapeOf(look, drawn.current) }))
  }
  const finish = () => {
    const mark = shapeOf(look, drawn.current)
    const isStroke = look.kind === 'pen' || look.kind === 'marker'
    // A press alone leaves a dot of a pen, and nothing of a shape.
    if (drawn.current.length && (isStroke || Math.max(mark.width, mark.height) > 4)) onDraw(mark)
    drawn.current = []
    setPath('')
  }
  const isCover = look.kind === 'cover'
  return (
    <div
      className="draw-layer"
      onPointerDown={(event) => {
        if (event.button !== 0 || !event.isPrimary) return
        event.currentTarget.setPointerCapture(event.pointerId)
        note(event)
      }}
      onPointerMove={(event) => {
        // A list with points in it also means that a press is under way, so mere hovering draws
        // nothing.
        if (drawn.current.length && event.isPrimary) note(event)
      }}
      onPointerUp={finish}
      onPointerCancel={() => {
        drawn.current = []
        setPath('')
      }}
    >
      <svg viewBox={`0 0 ${shape.width} ${shape.height}`} aria-hidden="true">
        <path
          d={path}
          fill={isCover ? 'white' : 'none'}
          stroke={isCover ? 'none' : look.color}
          strokeWidth={look.thickness}
          strokeLinecap="round"
          strokeLinejoin="round"
          opacity={look.kind === 'marker' ? markerOpacity : undefined}
        />
      </svg>
    </div>
  )
}
