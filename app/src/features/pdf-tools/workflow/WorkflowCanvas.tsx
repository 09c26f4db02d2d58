import { Maximize, Minus, Plus } from 'lucide-react'
import { type CSSProperties, type DragEvent, useEffect, useEffectEvent, useRef, useState } from 'react'
import { type BoardView, boxOf, fitView, toBoard, zoomAt } from '@/data/preproduction/moodboard'
import { useTranslation } from '@/i18n'
import { IconButton } from '@/shared/components'
import type { StepProblem } from './logic/checkSteps'
import { edgePath, into, nodeSize, outOf } from './logic/edgePath'
import { stepDistance } from './logic/layOut'
import { firstSteps } from './logic/steps'
import { addStep, useOpenWorkflow } from './openWorkflow'
import { ToolNode } from './ToolNode'
import { useStepGestures } from './useStepGestures'

/** What a tool of the palette is dragged as. */
export const toolDragType = 'text/x-pdf-tool'

interface WorkflowCanvasProps {
  problems: ReadonlyMap<string, StepProblem>
}

/** Steps as cards with lines between them. */
export function WorkflowCanvas({ problems }: WorkflowCanvasProps) {
  const { t } = useTranslation()
  const { nodes, edges, selected } = useOpenWorkflow()
  const canvas = useRef<HTMLDivElement>(null)
  const [view, setView] = useState<BoardView>({ scale: 1, panX: 40, panY: 40 })
  const { draft, handlers } = useStepGestures({ canvas, view, setView })
  const first = firstSteps({ nodes, edges }).map(({ id, position }) => ({
    id,
    x: position.x - stepDistance.x,
    y: position.y,
  }))
  const boxes = [...nodes.map(({ position }) => position), ...first].map((place) =>
    boxOf({ ...place, ...nodeSize }),
  )
  const fit = () => {
    const { clientWidth: width = 0, clientHeight: height = 0 } = canvas.current ?? {}
    setView(fitView(boxes, { width, height }))
  }
  /** Whatever was added or opened can be seen. */
  const showAll = useEffectEvent(() => {
    const { clientWidth = 0, clientHeight = 0 } = canvas.current ?? {}
    const isOut = boxes.some(({ x, y, width, height }) => {
      const left = x * view.scale + view.panX
      const top = y * view.scale + view.panY
      const right = left + width * view.scale
      const bottom = top + height * view.scale
      return left < 0 || top < 0 || right > clientWidth || bottom > clientHeight
    })
    if (isOut) fit()
  })
  useEffect(() => {
    if (nodes.length) showAll()
  }, [nodes.length])

  const zoom = (factor: number) => {
    const { clientWidth: width = 0, clientHeight: height = 0 } = canvas.current ?? {}
    setView(zoomAt(view, factor, { x: width / 2, y: height / 2 }))
  }
  const handleDrop = (event: DragEvent) => {
    const slug = event.dataTransfer.getData(toolDragType)
    const edge = canvas.current?.getBoundingClientRect()
    if (!slug || !edge) return
    event.preventDefault()
    const at = toBoard({ x: event.clientX - edge.left, y: event.clientY - edge.top }, view)
    const [x, y] = [at.x - nodeSize.width / 2, at.y - nodeSize.height / 2].map((n) => Math.round(n / 10) * 10)
    addStep(slug, { x: x ?? 0, y: y ?? 0 })
  }
  const places = new Map(nodes.map(({ id, position }) => [id, position]))
  const { scale, panX, panY } = view
  return (
    // biome-ignore lint/a11y/noStaticElementInteractions: each step can be moved and connected by keys too
    <div
      ref={canvas}
      className="workflow-canvas"
      style={{ '--x': `${panX}px`, '--y': `${panY}px`, '--grid': `${20 * scale}px` } as CSSProperties}
      onDragOver={(event) => event.dataTransfer.types.includes(toolDragType) && event.preventDefault()}
      onDrop={handleDrop}
      {...handlers}
    >
      <div className="plane" style={{ transform: `translate(${panX}px, ${panY}px) scale(${scale})` }}>
        <svg aria-hidden="true">
          {edges.map(({ id, source, target }) => {
            const from = places.get(source)
            const to = places.get(target)
            return from && to && <path key={id} d={edgePath(outOf(from), into(to))} />
          })}
          {first.map((place) => (
            <path
              key={place.id}
              d={edgePath(outOf(place), into({ ...place, x: place.x + stepDistance.x }))}
            />
          ))}
          {draft && (
            <path className="is-draft" d={`M${draft.from.x} ${draft.from.y}L${draft.to.x} ${draft.to.y}`} />
          )}
        </svg>
        {first.map(({ id, x, y }) => (
          <div key={id} className="tool-node is-files" style={{ translate: `${x}px ${y}px` }}>
            <b>{t('workflowEditor.files', 'Files')}</b>
            <span className="muted">{t('workflowEditor.filesHint', 'Asked for at the start')}</span>
          </div>
        ))}
        {nodes.map((node) => (
          <ToolNode
            key={node.id}
            node={node}
            isSelected={node.id === selected}
            problem={problems.get(node.id)}
          />
        ))}
      </div>
      <div className="zoom ui-card" data-still>
        <IconButton icon={Plus} label={t('workflowEditor.zoomIn', 'Zoom in')} onClick={() => zoom(1.25)} />
        <IconButton icon={Minus} label={t('workflowEditor.zoomOut', 'Zoom out')} onClick={() => zoom(0.8)} />
        <IconButton icon={Maximize} label={t('workflowEditor.fit', 'Show all steps')} onClick={fit} />
      </div>
    </div>
  )
}
