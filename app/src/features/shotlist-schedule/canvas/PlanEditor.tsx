import { Grid3x3, Magnet, Maximize, Minus, Plus } from 'lucide-react'
import { type KeyboardEvent, useMemo, useRef, useState } from 'react'
import { deleteFloorPlanNodes, updateFloorPlan, updateFloorPlanNodes } from '@/core/preproduction'
import { calibrate } from '@/data/preproduction/floorplan'
import { zoomAt } from '@/data/preproduction/moodboard'
import type { FloorPlanNode } from '@/data/records/floorPlanNodes'
import type { FloorPlan } from '@/data/records/floorPlans'
import { useTranslation } from '@/i18n'
import { IconButton, PromptModal } from '@/shared/components'
import { isEditableTarget } from '@/shared/utils/isEditableTarget'
import { stepWithUndo } from '../shell/stepWithUndo'
import { Heights } from './Heights'
import { ListedLamps } from './ListedLamps'
import { NodeMenu } from './NodeMenu'
import { PlanLegend } from './PlanLegend'
import { PlanPanel } from './PlanPanel'
import { PlanPickers } from './PlanPickers'
import { PlanToolbar } from './PlanToolbar'
import { type PlanTool, PlanTools } from './PlanTools'
import type { PlanLook } from './planContent'
import { layerOf } from './planLayers'
import { Timeline } from './Timeline'
import { usePlanContent } from './useFloorPlan'
import { usePlacing } from './usePlacing'
import { type PlanMode, usePlanGestures } from './usePlanGestures'
import { usePlanImages } from './usePlanImages'
import { usePlanStage } from './usePlanStage'
import { Viewfinder } from './Viewfinder'
import './PlanEditor.css'

interface PlanEditorProps {
  plan: FloorPlan
  plans: readonly FloorPlan[]
  nodes: readonly FloorPlanNode[]
  onOpen: (id: string) => void
  onAdd: () => void
  onScan: () => void
}

const modes: Partial<Record<PlanTool, PlanMode>> = {
  select: 'select',
  hand: 'hand',
  wall: 'draw',
  room: 'span',
  measure: 'span',
  calibrate: 'span',
}
const arrows: Record<string, [number, number]> = {
  ArrowLeft: [-1, 0],
  ArrowRight: [1, 0],
  ArrowUp: [0, -1],
  ArrowDown: [0, 1],
}

export function PlanEditor({ plan, plans, nodes, onOpen, onAdd, onScan }: PlanEditorProps) {
  const { t } = useTranslation()
  const ppm = plan.scale_ppm || 50
  const [tool, setTool] = useState<PlanTool>('select')
  const [selected, setSelected] = useState<ReadonlySet<string>>(new Set())
  const [snapsToGrid, setSnapsToGrid] = useState(false)
  const [measured, setMeasured] = useState<{ x: number; y: number }[] | null>(null)
  const [menu, setMenu] = useState<{ at: { x: number; y: number }; id: string } | null>(null)
  const [look, setLook] = useState<PlanLook>({
    department: 'all',
    hasGrid: true,
    isPlot: false,
    hasPatch: false,
    hasActionLine: false,
  })
  const images = usePlanImages(nodes)
  const content = usePlanContent(plan.project_id, nodes, ppm, look, selected, images)
  const zoomText = useRef<HTMLSpanElement>(null)
  // The figure changes with every frame of a pinch: React need not hear of it.
  const stage = usePlanStage(content, ({ scale }) => {
    if (zoomText.current) zoomText.current.textContent = `${Math.round(scale * 100)}%`
  })
  const placing = usePlacing(plan, nodes, (ids) => {
    setSelected(new Set(ids))
    setTool('select')
  })
  const movable = useMemo(
    () => content.nodes.filter((node) => !node.properties.isLocked && !look.locked?.includes(layerOf(node))),
    [content.nodes, look.locked],
  )
  const gestures = usePlanGestures({
    stage,
    nodes: movable,
    ppm,
    mode: modes[tool] ?? 'place',
    selected,
    snapsToGrid,
    isReadOnly: false,
    keepsSpan: tool === 'measure',
    onSelect: setSelected,
    onMove: (poses) => {
      const patches = new Map<string, Partial<FloorPlanNode>>()
      for (const [key, pose] of poses) {
        const [id = '', mark] = key.split('/')
        const node = nodes.find((other) => other.id === id)
        if (!node) continue
        if (mark === undefined) patches.set(id, pose)
        else
          patches.set(id, {
            properties: {
              ...node.properties,
              keyframes: node.properties.keyframes?.map((other, index) =>
                index === Number(mark) ? { ...other, x: pose.x, y: pose.y } : other,
              ),
            },
          })
      }
      updateFloorPlanNodes(patches, { description: t('plan.moved', 'Move on the floor plan') })
    },
    onPlace: (at) => placing.place(tool, at),
    onDrawn: (points) => {
      if (tool === 'measure' || tool === 'calibrate') setMeasured(points)
      else placing.draw(tool, points)
    },
    onMenu: (at, node) => setMenu({ at, id: node.id }),
  })
  const choose = (next: PlanTool) => {
    gestures.cancel()
    setTool(next)
    placing.choose(next)
  }
  const remove = () => {
    const gone = nodes.filter((node) => selected.has(node.id) && !look.locked?.includes(layerOf(node)))
    if (!gone.length) return
    stepWithUndo(t('plan.deleted', 'Deleted from the floor plan'), () =>
      deleteFloorPlanNodes(gone.map(({ id }) => id)),
    )
    setSelected(new Set())
  }
  const zoom = (factor: number) => {
    const { width, height } = stage.size()
    stage.motion.view = zoomAt(stage.motion.view, factor, { x: width / 2, y: height / 2 })
    stage.redraw()
  }
  const single =
    selected.size === 1
      ? content.nodes.find((node) => selected.has(node.id) && !look.locked?.includes(layerOf(node)))
      : undefined
  const handleKey = (event: KeyboardEvent) => {
    if (isEditableTarget(event) || event.ctrlKey || event.metaKey || event.altKey) return
    const step = arrows[event.key]
    if (event.key === 'Escape') {
      choose('select')
      setSelected(new Set())
    } else if (single && (event.key === 'ContextMenu' || (event.shiftKey && event.key === 'F10'))) {
      const { scale, panX, panY } = stage.motion.view
      setMenu({ at: { x: single.x * scale + panX, y: single.y * scale + panY }, id: single.id })
    } else if (event.key === 'Enter' && tool === 'wall') gestures.finishDrawing()
    else if (event.key === 'Delete' || event.key === 'Backspace') remove()
    else if (event.key === '+') zoom(1.2)
    else if (event.key === '-') zoom(1 / 1.2)
    else if (event.key === '0') stage.fit()
    else if (step && selected.size) {
      const by = (event.shiftKey ? 1 : 0.1) * ppm
      updateFloorPlanNodes(
        new Map(
          movable
            .filter(({ id }) => selected.has(id))
            .map(({ id, x, y }) => [id, { x: x + step[0] * by, y: y + step[1] * by }]),
        ),
        { description: t('plan.moved', 'Move on the floor plan') },
      )
    } else return
    event.preventDefault()
  }
  const asked = menu && nodes.find(({ id }) => id === menu.id)
  return (
    <div className="floor-plan">
      <PlanToolbar
        plan={plan}
        plans={plans}
        content={content}
        look={look}
        onLook={setLook}
        onOpen={onOpen}
        onAdd={onAdd}
        onScan={onScan}
        onCalibrate={() => choose('calibrate')}
        onImage={placing.addImage}
      />
      <div className="drawing">
        {/* biome-ignore lint/a11y/noStaticElementInteractions: the list below names what stands there, and takes the keys */}
        <div className={`stage is-${tool}`} onKeyDown={handleKey}>
          <canvas
            ref={stage.canvas}
            tabIndex={-1}
            onPointerDown={(event) => {
              // Keys belong to the drawing from now on.
              event.currentTarget.focus({ preventScroll: true })
              gestures.handleDown(event)
            }}
            onPointerMove={gestures.handleMove}
            onPointerUp={gestures.handleUp}
            onPointerCancel={gestures.handleUp}
            onDoubleClick={() => gestures.finishDrawing()}
            onContextMenu={gestures.handleContextMenu}
          />
          {asked && (
            <NodeMenu
              key={asked.id}
              at={menu.at}
              node={asked}
              onDuplicate={() => placing.duplicate(asked)}
              onChangeLight={() => placing.changeLight(asked.id)}
              onDelete={remove}
              onClose={() => setMenu(null)}
            />
          )}
          <ul className="sr-only" aria-label={t('plan.content', 'On this plan')}>
            {content.nodes.map((node) => (
              <li key={node.id}>
                <button
                  type="button"
                  aria-pressed={selected.has(node.id)}
                  onFocus={() => setSelected(new Set([node.id]))}
                >
                  {content.labels.get(node.id)}
                </button>
              </li>
            ))}
          </ul>
          <PlanTools tool={tool} onChoose={choose} />
          <Heights
            nodes={content.nodes}
            labels={content.labels}
            onSelect={(ids) => setSelected(new Set(ids))}
          />
          <div className="plan-zoom">
            <IconButton
              icon={Grid3x3}
              label={look.hasGrid ? t('plan.hideGrid', 'Hide Grid') : t('plan.showGrid', 'Show Grid')}
              aria-pressed={look.hasGrid}
              onClick={() => setLook({ ...look, hasGrid: !look.hasGrid })}
            />
            <IconButton
              icon={Magnet}
              label={snapsToGrid ? t('plan.snapOff', 'Snap Off') : t('plan.snapOn', 'Snap to Grid')}
              aria-pressed={snapsToGrid}
              onClick={() => setSnapsToGrid(!snapsToGrid)}
            />
            <i />
            <IconButton icon={Minus} label={t('plan.zoomOut', 'Zoom out')} onClick={() => zoom(1 / 1.2)} />
            <span ref={zoomText} />
            <IconButton icon={Plus} label={t('plan.zoomIn', 'Zoom in')} onClick={() => zoom(1.2)} />
            <IconButton icon={Maximize} label={t('plan.fit', 'Show everything')} onClick={stage.fit} />
          </div>
        </div>
        <ListedLamps
          projectId={plan.project_id}
          nodes={nodes}
          onPick={(light) => {
            choose('light')
            placing.pickLight(light)
          }}
        />
        <Timeline nodes={content.nodes} content={content} stage={stage} />
      </div>
      <aside className="beside">
        {single?.type === 'camera' && (
          <Viewfinder projectId={plan.project_id} camera={single} nodes={nodes} content={content} ppm={ppm} />
        )}
        {single && (
          <PlanPanel
            key={single.id}
            plan={plan}
            node={single}
            nodes={nodes}
            label={content.labels.get(single.id) ?? single.label}
            onChangeLight={() => placing.changeLight(single.id)}
            onDelete={remove}
          />
        )}
        <PlanLegend projectId={plan.project_id} nodes={content.nodes} isPlot={look.isPlot} />
      </aside>
      <PlanPickers projectId={plan.project_id} placing={placing} onCancel={() => choose('select')} />
      <PromptModal
        isOpen={measured !== null && tool === 'calibrate'}
        title={t('plan.calibrate', 'Calibrate Scale')}
        label={t('plan.realLength', 'Real length in metres')}
        onConfirm={(text) => {
          const [from, to] = measured ?? []
          const scale = from && to && calibrate(from, to, Number.parseFloat(text.replace(',', '.')))
          if (scale)
            updateFloorPlan(
              plan.id,
              { scale_ppm: scale },
              { description: t('plan.calibrate', 'Calibrate Scale') },
            )
          setMeasured(null)
          choose('select')
        }}
        onCancel={() => setMeasured(null)}
      />
    </div>
  )
}
