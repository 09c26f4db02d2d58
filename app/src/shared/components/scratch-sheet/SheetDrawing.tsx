import type { KeyboardEvent, PointerEvent } from 'react'
import { markerLayers } from '@/data/owned-gear'
import type { ScratchMarker } from '@/data/records/ownedGear'
import { useTranslation } from '@/i18n'
import { classNames } from '@/shared/utils/classNames'
import { LensDrawing } from './LensDrawing'
import { type Diagram, drawingSizes } from './sheetAreas'
import './SheetDrawing.css'

interface SheetDrawingProps {
  diagram: Diagram
  mount: string
  markers: readonly ScratchMarker[]
  label: string
  /** A press on the drawing. Without it the sheet is only read. */
  onPlace?: (x: number, y: number) => void
  onMove?: (id: string, x: number, y: number) => void
  onRemove?: (id: string) => void
}

const steps: Readonly<Record<string, readonly [number, number]>> = {
  ArrowLeft: [-1, 0],
  ArrowRight: [1, 0],
  ArrowUp: [0, -1],
  ArrowDown: [0, 1],
}

/** Where on the drawing a finger or a mouse is; what lies beyond its edge counts as the edge. */
function pointOf({ clientX, clientY }: PointerEvent, svg: SVGSVGElement, diagram: Diagram) {
  const { width, height } = drawingSizes[diagram]
  const box = svg.getBoundingClientRect()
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
  label,
  onPlace,
  onMove,
  onRemove,
}: SheetDrawingProps) {
  const { t } = useTranslation()
  const { width, height } = drawingSizes[diagram]
  const press = (event: KeyboardEvent, { id, x, y }: ScratchMarker) => {
    const step = Object.hasOwn(steps, event.key) ? steps[event.key] : undefined
    if (step)
      onMove?.(id, Math.min(Math.max(x + step[0], 0), width), Math.min(Math.max(y + step[1], 0), height))
    else if (event.key === 'Delete' || event.key === 'Backspace') onRemove?.(id)
    else return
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
          if (event.target instanceof Element && event.target.closest('.mark')) return
          onPlace?.(...pointOf(event, event.currentTarget, diagram))
        }}
      >
        <g className="plan">
          {diagram === 'lens' ? (
            <LensDrawing mount={mount} />
          ) : (
            <>
              <rect x="6" y="3" width="180" height="108" rx="4" strokeWidth="1.5" />
              <rect x="16" y="12" width="160" height="90" strokeWidth="0.8" />
            </>
          )}
        </g>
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
