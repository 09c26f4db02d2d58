import { catalogRows } from '@/data/devices'
import { type ClassifiableLight, type ColorTemperature, classifyLightFixture } from '@/data/lighting'
import { beamAngleOf } from '@/data/lighting/symbols'
import {
  angleOfView,
  computeLabelSlots,
  coneOf,
  defaultThrow,
  defaultVisionDistance,
  detect180DegreeLine,
  findPatchConflicts,
  floorPlanCameraLabel,
  patchTextOf,
  resolveCameraFocalLength,
  resolveCameraPackageForNode,
  resolveCameraSensorWidth,
  resolveNodeDisplayLabel,
} from '@/data/preproduction/floorplan'
import type { FloorPlanNode } from '@/data/records/floorPlanNodes'
import type { Shot } from '@/data/records/shots'
import { cameraColor } from '@/shared/utils/cameraColors'
import type { DeviceCatalog, Project } from '@/types'
import { layerOf, type PlanLayer } from './planLayers'
import type { StageContent } from './usePlanStage'

export type Department = 'all' | 'camera' | 'lighting'

export interface PlanLook {
  department: Department
  hasGrid: boolean
  isPlot: boolean
  hasPatch: boolean
  hasActionLine: boolean
  hidden?: readonly PlanLayer[]
  /** Seen, but out of reach of hand and keys. */
  locked?: readonly PlanLayer[]
}

const hiddenFor: Record<Department, ReadonlySet<FloorPlanNode['type']>> = {
  all: new Set(),
  camera: new Set(['light']),
  lighting: new Set(['camera']),
}

interface PlanSource {
  nodes: readonly FloorPlanNode[]
  shots: readonly Shot[]
  project: Project | undefined
  deviceCatalog: DeviceCatalog | null
  ppm: number
  look: PlanLook
}

/** The cameras of the catalogue, with their sensors. */
export const camerasOf = (deviceCatalog: DeviceCatalog | null) =>
  [...catalogRows(deviceCatalog ?? {}).values()]
    .filter(({ category }) => category === 'cameras')
    .map(({ key, row }) => ({ ...row, name: key }))

/** What follows from the records for the picture of a plan, on screen as on paper. */
export function planContentOf({
  nodes,
  shots,
  project,
  deviceCatalog,
  ppm,
  look,
}: PlanSource): Omit<StageContent, 'selected' | 'images'> {
  const shotMap = new Map(shots.map((shot) => [shot.id, shot]))
  const shotOf = (id: string) => shotMap.get(id)
  const catalogue = camerasOf(deviceCatalog)
  const shown = nodes.filter(
    (node) => !hiddenFor[look.department].has(node.type) && !look.hidden?.includes(layerOf(node)),
  )
  const cones = new Map<string, { points: number[]; color?: string; glow?: ColorTemperature }>()
  const [labels, numbers, colors] = [
    new Map<string, string>(),
    new Map<string, string>(),
    new Map<string, string>(),
  ]
  const lights = shown.filter(({ type }) => type === 'light')
  const conflicts = findPatchConflicts(lights)
  const patches = new Map<string, { text: string; isDoubled: boolean }>()
  for (const node of shown) {
    const shot = node.linked_shot_id ? shotOf(node.linked_shot_id) : undefined
    if (node.type === 'camera') {
      const found = resolveCameraPackageForNode(node, shotOf, project)
      const color = found && found.index >= 0 ? cameraColor(found.index).color : undefined
      if (color) colors.set(node.id, color)
      const angle = angleOfView(
        resolveCameraSensorWidth(node, shot, project, catalogue),
        resolveCameraFocalLength(node, shot, project),
      )
      const points = coneOf(angle, Number(node.properties.visionDistance) || defaultVisionDistance)
      if (points) cones.set(node.id, { points, color })
      if (shot?.shot_number) numbers.set(node.id, shot.shot_number)
    } else if (node.type === 'light') {
      const { category, baseCategory, colorTemperature } = classifyLightFixture(
        node.properties as ClassifiableLight,
      )
      const angle =
        node.properties.beamAngle ?? beamAngleOf(category === 'flag' ? (baseCategory ?? category) : category)
      const points = coneOf(Number(angle), Number(node.properties.throw ?? defaultThrow))
      if (points && node.properties.baseLight) cones.set(node.id, { points, glow: colorTemperature })
      const text = patchTextOf(node.properties)
      if (look.hasPatch && text) patches.set(node.id, { text, isDoubled: conflicts.has(node.id) })
    }
    labels.set(node.id, resolveNodeDisplayLabel(node, shotOf, floorPlanCameraLabel(node, nodes, shotOf)))
  }
  return {
    nodes: shown,
    ppm,
    cones,
    labels,
    labelOffsets: computeLabelSlots(shown),
    numbers,
    colors,
    patches,
    hasGrid: look.hasGrid,
    isPlot: look.isPlot,
    action: look.hasActionLine ? detect180DegreeLine(nodes) : null,
  }
}
