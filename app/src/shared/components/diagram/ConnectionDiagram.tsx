import { Maximize, ZoomIn, ZoomOut } from 'lucide-react'
import {
  type CSSProperties,
  createElement,
  type KeyboardEvent,
  type ReactNode,
  useMemo,
  useRef,
  useState,
} from 'react'
import {
  buildPackageDiagram,
  type DiagramNode,
  diagramLegend,
  drawCaption,
  drawConnector,
  drawNode,
  layoutDiagram,
  type NodePositions,
  type Point,
  type SvgPiece,
} from '@/data/pdf/briefing/diagram'
import { useTranslation } from '@/i18n'
import type { CameraPackage, DeviceCatalog } from '@/types'
import { IconButton } from '../Button'
import './ConnectionDiagram.css'
import { useDiagramView } from './useDiagramView'

interface ConnectionDiagramProps {
  cameraPackage: Partial<CameraPackage>
  catalog: DeviceCatalog | null
  /** Letter and colour of the camera. */
  tape?: DiagramNode['tape']
  /** Nodes that somebody moved; all others stand where the drawing puts them. */
  positions?: NodePositions
  /** Called when a node was moved; without it nodes stay where they are. */
  onMove?: (positions: NodePositions) => void
  /** Title for saved drawings, which also show the meaning of the lines. */
  title?: string
  selectedId?: string | null
  onSelect?: (id: string | null) => void
}

const noPositions: NodePositions = {}
const arrows: Record<string, Point> = {
  ArrowLeft: { x: -10, y: 0 },
  ArrowRight: { x: 10, y: 0 },
  ArrowUp: { x: 0, y: -10 },
  ArrowDown: { x: 0, y: 10 },
}

/** How the devices of a camera package are connected. Shows nothing for a package without devices. */
export function ConnectionDiagram({
  cameraPackage,
  catalog,
  tape,
  positions: moved = noPositions,
  onMove,
  title = '',
  selectedId,
  onSelect,
}: ConnectionDiagramProps) {
  const { t } = useTranslation()
  const diagram = useMemo(
    () => buildPackageDiagram(cameraPackage, catalog, tape),
    [cameraPackage, catalog, tape],
  )
  const [dragged, setDragged] = useState<{ id: string; grip: Point; at: Point } | null>(null)
  // The frame stays while a node is moved; else the drawing would run away under the pointer.
  const resting = useMemo(
    () => layoutDiagram(diagram.nodes, diagram.connectors, { ...diagram.positions, ...moved }),
    [diagram, moved],
  )
  const layout = dragged
    ? { ...resting, positions: { ...resting.positions, [dragged.id]: dragged.at } }
    : resting
  const svg = useRef<SVGSVGElement>(null)
  const { viewBox, pan, toDrawing, zoomBy, showWhole, isWhole } = useDiagramView(svg, resting.viewBox)
  if (!diagram.nodes.length) return null

  const moveTo = (id: string, at: Point) =>
    onMove?.({ ...moved, [id]: { x: Math.round(at.x), y: Math.round(at.y) } })
  const moveByKey = (event: KeyboardEvent, id: string) => {
    const step = arrows[event.key]
    const at = layout.positions[id]
    if (event.key === 'Enter' || event.key === ' ') onSelect?.(id)
    else if (!step || !at || !onMove) return
    else moveTo(id, { x: at.x + step.x, y: at.y + step.y })
    event.preventDefault()
  }

  const { vbX, vbY, vbW, vbH } = resting.viewBox
  return (
    <div className="connection-diagram relative">
      <div className="overflow-x-auto">
        <svg
          ref={svg}
          viewBox={viewBox}
          data-view-box={[vbX, vbY, vbW, vbH].join(' ')}
          className="block w-full select-none"
          style={
            {
              aspectRatio: `${vbW} / ${vbH}`,
              '--drawing-width': `${vbW}px`,
              maxHeight: 560,
              cursor: 'grab',
              touchAction: isWhole ? undefined : 'none',
            } as CSSProperties
          }
          {...pan}
        >
          <title>{t('diagram.title', 'Connection diagram')}</title>
          {layout.connectors.map((connector) => (
            <Piece
              key={`${connector.from} ${connector.to} ${connector.kind}`}
              piece={drawConnector(connector, layout)}
            />
          ))}
          {layout.nodes.map((node) => {
            const at = layout.positions[node.id] ?? { x: 0, y: 0 }
            return (
              // biome-ignore lint/a11y/useSemanticElements: a drawing has no button element
              <g
                key={node.id}
                transform={`translate(${at.x} ${at.y})`}
                role="button"
                tabIndex={0}
                aria-label={[node.label, node.detail].filter(Boolean).join(', ')}
                aria-pressed={onSelect ? node.id === selectedId : undefined}
                style={{ cursor: onMove ? 'move' : undefined, touchAction: isWhole ? undefined : 'none' }}
                onKeyDown={(event) => moveByKey(event, node.id)}
                onPointerDown={(event) => {
                  event.stopPropagation()
                  onSelect?.(node.id)
                  if (!onMove || event.button !== 0 || (isWhole && event.pointerType === 'touch')) return
                  event.currentTarget.setPointerCapture(event.pointerId)
                  const { x, y } = toDrawing(event)
                  setDragged({ id: node.id, grip: { x: x - at.x, y: y - at.y }, at })
                }}
                onPointerMove={(event) => {
                  if (dragged?.id !== node.id) return
                  const { x, y } = toDrawing(event)
                  setDragged({ ...dragged, at: { x: x - dragged.grip.x, y: y - dragged.grip.y } })
                }}
                onPointerUp={() => {
                  if (dragged && dragged.at !== resting.positions[dragged.id]) moveTo(dragged.id, dragged.at)
                  setDragged(null)
                }}
                onPointerCancel={() => setDragged(null)}
              >
                {drawNode(node, layout).map((piece, index) => (
                  // biome-ignore lint/suspicious/noArrayIndexKey: the pieces of a node have no other name
                  <Piece key={index} piece={piece} />
                ))}
              </g>
            )
          })}
          <Piece piece={drawCaption({ title, legend: diagramLegend(t) }, resting)} />
        </svg>
      </div>
      <div className="absolute right-2 bottom-2 flex gap-1">
        <IconButton
          size="sm"
          icon={ZoomOut}
          label={t('diagram.zoomOut', 'Zoom out')}
          onClick={() => zoomBy(0.8)}
        />
        <IconButton
          size="sm"
          icon={ZoomIn}
          label={t('diagram.zoomIn', 'Zoom in')}
          onClick={() => zoomBy(1.25)}
        />
        {!isWhole && (
          <IconButton
            size="sm"
            icon={Maximize}
            label={t('diagram.showAll', 'Show all')}
            onClick={showWhole}
          />
        )}
      </div>
    </div>
  )
}

const Piece = ({ piece }: { piece: SvgPiece }): ReactNode => createPiece(piece, 0)

function createPiece({ tag, attributes, content }: SvgPiece, key: number): ReactNode {
  return createElement(
    tag,
    { ...attributes, key },
    typeof content === 'string' ? content : content?.map((piece, index) => createPiece(piece, index)),
  )
}
