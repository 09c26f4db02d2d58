import { useCallback, useMemo, useState } from 'react'
import { useProjectAccess } from '@/core/collab'
import { deleteFloorPlanNodes, updateFloorPlanNodes } from '@/core/preproduction'
import { toBoard, zoomAt } from '@/data/preproduction/moodboard'
import type { FloorPlanNode } from '@/data/records/floorPlanNodes'
import type { FloorPlan } from '@/data/records/floorPlans'
import { useTranslation } from '@/i18n'
import { stepWithUndo } from '@/shared/hooks/projects/stepWithUndo'
import type { Pose } from './drawing/frame'
import type { PlanLook } from './drawing/planContent'
import { usePlanImages } from './drawing/usePlanImages'
import { usePlanStage } from './drawing/usePlanStage'
import type { PlanTool } from './PlanTools'
import { layerOf } from './planLayers'
import { usePlanContent } from './useFloorPlan'
import { usePlacing } from './usePlacing'
import { type PlanMode, usePlanGestures } from './usePlanGestures'
import { usePlanHolds } from './usePlanHolds'
import { useWallDrawing } from './useWallDrawing'

const modes: Partial<Record<PlanTool, PlanMode>> = {
  select: 'select',
  hand: 'hand',
  wall: 'draw',
  room: 'room',
  measure: 'span',
  calibrate: 'span',
}

export type PlanEditorState = ReturnType<typeof usePlanEditor>

/** Where things are put, and marks of moves, as the hand has left them. */
function patchesOf(nodes: readonly FloorPlanNode[], poses: ReadonlyMap<string, Pose>) {
  const patches = new Map<string, Partial<FloorPlanNode>>()
  for (const [key, pose] of poses) {
    const [id = '', mark] = key.split('/')
    const node = nodes.find((other) => other.id === id)
    if (!node) continue
    const keyframes = node.properties.keyframes?.map((other, index) =>
      index === Number(mark) ? { ...other, ...pose } : other,
    )
    patches.set(id, mark === undefined ? pose : { properties: { ...node.properties, keyframes } })
  }
  return patches
}

/** The open plan in somebody's hands: tool, choice, view, and what can be done with them. */
export function usePlanEditor(plan: FloorPlan, nodes: readonly FloorPlanNode[]) {
  const { t } = useTranslation()
  const { canEdit } = useProjectAccess(plan.project_id)
  const ppm = plan.scale_ppm || 50
  const [tool, setTool] = useState<PlanTool>('select')
  const [selected, setSelected] = useState<ReadonlySet<string>>(new Set())
  const [snapsToGrid, setSnapsToGrid] = useState(false)
  const [calibrated, setCalibrated] = useState<{ x: number; y: number }[] | null>(null)
  const [menu, setMenu] = useState<{ at: { x: number; y: number }; id: string } | null>(null)
  const [look, setLook] = useState<PlanLook>({
    department: 'all',
    hasGrid: true,
    isPlot: false,
    hasPatch: false,
    hasActionLine: false,
  })
  const images = usePlanImages(nodes)
  const content = usePlanContent(plan.project_id, nodes, ppm, look)
  const held = usePlanHolds(content.nodes, selected)
  const stage = usePlanStage({ content, selected, images, held })
  const placing = usePlacing(plan, nodes, (ids) => {
    setSelected(new Set(ids))
    setTool('select')
  })
  const walls = useWallDrawing(stage, { ppm, onDrawn: placing.addWalls })
  const reachable = useMemo(
    () => content.nodes.filter((node) => !look.locked?.includes(layerOf(node)) && !held.has(node.id)),
    [content.nodes, look.locked, held],
  )
  const move = (patches: ReadonlyMap<string, Partial<FloorPlanNode>>, field?: string) =>
    updateFloorPlanNodes(patches, { description: t('plan.moved', 'Move on the floor plan'), field })
  const gestures = usePlanGestures({
    stage,
    walls,
    ppm,
    selected,
    snapsToGrid,
    canEdit,
    nodes: reachable,
    mode: modes[tool] ?? 'place',
    keepsSpan: tool === 'measure',
    onSelect: setSelected,
    // Each gesture is a step of its own, however fast the next one follows.
    onMove: (poses) => move(patchesOf(nodes, poses), `gesture ${performance.now()}`),
    onPlace: (at) => placing.place(tool, at),
    onSpan: (from, to) => {
      if (tool === 'calibrate') setCalibrated([from, to])
      else if (tool === 'room') placing.addRoom(from, to)
    },
    onMenu: (at, node) => setMenu({ at, id: node.id }),
  })
  const chosen = reachable.filter(({ id }) => selected.has(id))
  const select = useCallback((ids: Iterable<string>) => setSelected(new Set(ids)), [])

  return {
    plan,
    nodes,
    ppm,
    canEdit,
    tool,
    selected,
    select,
    chosen,
    look,
    setLook,
    content,
    stage,
    placing,
    walls,
    gestures,
    snapsToGrid,
    setSnapsToGrid,
    calibrated,
    setCalibrated,
    menu,
    setMenu,
    held,
    /** The one thing that is chosen. */
    single: chosen.length === 1 ? chosen[0] : undefined,
    choose(next: PlanTool) {
      // What was drawn so far stays: Undo takes it back.
      walls.finish()
      gestures.cancel()
      setTool(next)
      placing.choose(next)
    },
    /** Without a pointer there is no place to press: things go to the middle of the view, to be moved by arrow keys. */
    placeInMiddle() {
      const { width, height } = stage.size()
      const middle = toBoard({ x: width / 2, y: height / 2 }, stage.motion.view)
      if (tool === 'room') {
        const half = 2.5 * ppm
        const depth = 2 * ppm
        placing.addRoom(
          { x: middle.x - half, y: middle.y - depth },
          { x: middle.x + half, y: middle.y + depth },
        )
      } else if (modes[tool]) setTool('select')
      else placing.place(tool, middle)
    },
    remove() {
      if (!chosen.length || !canEdit) return
      stepWithUndo(t('plan.deleted', 'Deleted from the floor plan'), () =>
        deleteFloorPlanNodes(chosen.map(({ id }) => id)),
      )
      setSelected(new Set())
    },
    nudge(x: number, y: number) {
      const moved = canEdit ? chosen.filter(({ properties }) => !properties.isLocked) : []
      move(new Map(moved.map((node) => [node.id, { x: node.x + x, y: node.y + y }])))
    },
    zoom(factor: number) {
      const { width, height } = stage.size()
      stage.motion.view = zoomAt(stage.motion.view, factor, { x: width / 2, y: height / 2 })
      stage.redraw()
    },
  }
}
