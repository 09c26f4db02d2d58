/*
 * Draws the plan of a piece of gear as an SVG, lays an optional scan over it and puts the markers
 * on top as numbered circles. Positions are in units of the viewBox, so they don't depend on the
 * size the drawing has on screen. It keeps no markers itself: presses, drags and keys are turned
 * into drawing coordinates and handed to the callbacks, and the caller passes the changed markers
 * back in. The callbacks that are given decide whether the sheet can be edited or just read.
 */
import { createElement, type KeyboardEvent, type PointerEvent } from 'react'
import { markerLayers, type SheetDiagram, sheetPlan, sheetSizes } from '@/data/owned-gear'
import type { ScratchMarker } from '@/data/records/ownedGear'
import { useTranslation } from '@/i18n'
import { classNames } from '@/shared/utils/classNames'
import './SheetDrawing.css'

interface SheetDrawingProps {
  diagram: SheetDiagram
  mount: string
  markers: readonly ScratchMarker[]
  /** A scanned paper sheet, stretched to the size of the drawing. */
  scan?: string | null
  label: string
  /** A press on the drawing. Without it the sheet is only read. */
  onPlace?: (x: number, y: number) => void
  /**
   * Makes the marks focusable and draggable. It is called for each movement during a drag, not
   * once at its end.
   */
  onMove?: (id: string, x: number, y: number) => void
  /**
   * Called from the key handler, which is attached together with onMove; given alone it has no
   * effect.
   */
  onRemove?: (id: string) => void
}

/**
 * Moves by arrow key in drawing units. As in SVG, y grows downwards, so ArrowUp is negative.
 */
const steps: Readonly<Record<string, readonly [number, number]>> = {
  ArrowLeft: [-1, 0],
  ArrowRight: [1, 0],
  ArrowUp: [0, -1],
  ArrowDown: [0, 1],
}

/** Where on the drawing a finger or a mouse is; what lies beyond its edge counts as the edge. */
function pointOf({ clientX, clientY }: PointerEvent, svg: SVGSVGElement, diagram: SheetDiagram) {
  const { width, height } = sheetSizes[diagram]
  const box = svg.getBoundingClientRect()
  // Limits the share to 0..1 before scaling, then rounds to one decimal: with a width of 200, a
  // third of the box gives 66.7 and a point left of it gives 0.
  const within = (part: number, most: number) => Math.round(Math.min(Math.max(part, 0), 1) * most * 10) / 10
  return [
    within((clientX - box.left) / box.width, width),
    within((clientY - box.top) / box.height, height),
  ] as const
}

/** The drawing of a lens or monitor with its numbered marks. */
export function SheetDrawing({
  diagram,
  mount,
  markers,
  scan,
  label,
  onPlace,
  onMove,
  onRemove,
}: SheetDrawingProps) {
  const { t } = useTranslation()
  const { width, height } = sheetSizes[diagram]
  const press = (event: KeyboardEvent, { id, x, y }: ScratchMarker) => {
    const step = Object.hasOwn(steps, event.key) ? steps[event.key] : undefined
    if (step)
      onMove?.(id, Math.min(Math.max(x + step[0], 0), width), Math.min(Math.max(y + step[1], 0), height))
    else if (event.key === 'Delete' || event.key === 'Backspace') onRemove?.(id)
    else return
    // Reached just for the keys handled above, so arrows don't scroll the page while Tab still
    // moves the focus.
    event.preventDefault()
  }
  return (
    // A grid would squeeze the drawing itself.
    <div>
      {/* biome-ignore lint/a11y/useSemanticElements: a drawing can't be a fieldset */}
      <svg
        className={classNames('scratch-sheet', onPlace && 'is-edited')}
        viewBox={`0 0 ${width} ${height}`}
        role="group"
        aria-label={label}
        onPointerUp={(event) => {
          // The release after a drag or a press on a mark bubbles up to here; without this return
          // it would place another mark on top.
          if (event.target instanceof Element && event.target.closest('.mark')) return
          onPlace?.(...pointOf(event, event.currentTarget, diagram))
        }}
      >
        <g className="plan">
          {sheetPlan(diagram, mount).map(({ tag, at, text, fill }) =>
            createElement(tag, { key: JSON.stringify(at), ...at, className: fill && `is-${fill}` }, text),
          )}
        </g>
        {scan && (
          <image href={scan} width={width} height={height} preserveAspectRatio="none" opacity="0.85" />
        )}
        {markers.map((marker, index) => (
          <g
            key={marker.id}
            className={classNames('mark', marker.layer !== markerLayers.baseline && 'is-new')}
            transform={`translate(${marker.x} ${marker.y})`}
            {...(onMove && {
              role: 'button',
              tabIndex: 0,
              'aria-label': t('scratchSheet.mark', 'Mark {number}', { number: index + 1 }),
              onKeyDown: (event: KeyboardEvent) => press(event, marker),
              onPointerDown: (event: PointerEvent<SVGGElement>) =>
                event.currentTarget.setPointerCapture(event.pointerId),
              onPointerMove: (event: PointerEvent<SVGGElement>) => {
                const svg = event.currentTarget.ownerSVGElement
                // Capture is taken on pointer down and ends with the release, so a mouse that
                // merely passes over a mark moves nothing. While it lasts, moves arrive here even
                // when the pointer has left the circle.
                if (svg && event.currentTarget.hasPointerCapture(event.pointerId))
                  onMove(marker.id, ...pointOf(event, svg, diagram))
              },
            })}
          >
            <circle r="3.4" />
            <text textAnchor="middle" y="1.4">
              {index + 1}
            </text>
          </g>
        ))}
      </svg>
    </div>
  )
}
