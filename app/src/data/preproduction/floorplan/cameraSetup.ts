import { squeezeOf } from '@/data/devices'
import { recordingSpecs } from '@/data/projects'
import type { FloorPlanNode } from '@/data/records/floorPlanNodes'
import type { Shot } from '@/data/records/shots'
import { isRecord } from '@/shared/utils/plain'
import type { CameraPackage, Project } from '@/types'
import { allLenses } from '../shotGear'
import {
  angleOfView,
  resolveCameraFocalLength,
  resolveCameraPackageForNode,
  resolveCameraSensorWidth,
  type SensorSource,
  sensorWidthOnPlan,
} from './cameraOptics'

/** What the catalogue knows of the gear in front of and behind a lens. */
export interface CameraCatalogue {
  cameras: readonly SensorSource[]
  lenses: readonly { name?: string; tStop?: unknown; imageCircleMm?: unknown }[]
}

export interface CameraSetup {
  sensorWidth: number
  /** Neither shot nor project says how wide the sensor is: it can be typed. */
  isSensorFree: boolean
  focalLength?: number
  /** How much wider than the sensor the lens sees. */
  squeeze: number
  angle?: number
  /** Width by height of the picture. */
  aspect: number
  aspectText: string
  /** The part of the sensor's width that the picture keeps. */
  widthShare: number
  lensModel?: string
  tStop?: number
  cameraModel?: string
  sensorMode?: string
  /** Millimetres: the lens draws a smaller circle than the sensor needs. */
  vignette?: { circle: number; needed: number }
}

const usualAspect = 16 / 9
const numberIn = (value: unknown): number | undefined => {
  const [text] = /\d+(?:[.,]\d+)?/.exec(String(value ?? '')) ?? []
  return Number(text?.replace(',', '.')) || undefined
}

/** The widest picture that is cut from the sensor, in its format: "2.39:1", or several such as "16:9, 9:16". */
function deliveredAspect(camera: CameraPackage | undefined, project: Project | undefined): number {
  const { aspectRatio } = recordingSpecs(camera ?? {}, project ?? {})
  const ratios = aspectRatio.split(', ').map((text) => {
    const [width = 0, height = 1] = text.split(':').map(Number)
    return width / height || 0
  })
  return Math.max(...ratios)
}

/** How a camera on a plan is set up, from its shot, the project and the catalogue. */
export function cameraSetupOf(
  node: Pick<FloorPlanNode, 'type' | 'linked_shot_id' | 'properties'>,
  shot: Shot | undefined,
  project: Project | undefined,
  { cameras, lenses }: CameraCatalogue,
): CameraSetup {
  const sensorWidth = sensorWidthOnPlan(node, shot, project, cameras)
  const focalLength = resolveCameraFocalLength(node, shot, project)
  const body = resolveCameraPackageForNode(node, () => shot, project)?.cameraPackage
  const lens = shot?.lens_gear_id
    ? allLenses(project ?? {}).find(({ id }) => id === shot.lens_gear_id)
    : undefined
  const known = lenses.find(({ name }) => name && name === lens?.name)
  const sensorMode = body?.sensorMode || project?.projectRequirements?.cameraSpecs?.sensorMode || undefined
  const modes = cameras.find(({ name }) => name && name === body?.camera)?.sensorModes
  const mode = Array.isArray(modes)
    ? modes.find((entry) => isRecord(entry) && entry.name === sensorMode)
    : undefined
  const wide = Number(mode?.widthMm)
  const high = Number(mode?.heightMm)
  const squeeze = squeezeOf(known)
  const sensorAspect = (wide > 0 && high > 0 ? wide / high : usualAspect) * (squeeze ?? 1)
  const delivered = deliveredAspect(body, project)
  // A lens has squeezed the picture by who knows how much, or the camera lies on its side.
  const isOpen = !squeeze || delivered < 1
  // A wider picture leaves out what is above and below it, a narrower one what is beside it.
  const aspect = isOpen ? sensorAspect : delivered
  const needed = Number(mode?.diagonalMm) || (wide > 0 && high > 0 ? Math.hypot(wide, high) : 0)
  const circle = Number(known?.imageCircleMm) || 0
  return {
    sensorWidth,
    isSensorFree: !resolveCameraSensorWidth({ properties: {} }, shot, project, cameras),
    focalLength,
    squeeze: squeeze ?? 1,
    angle: angleOfView(sensorWidth * (squeeze ?? 1), focalLength),
    aspect,
    aspectText: aspect === usualAspect ? '16:9' : `${aspect.toFixed(2)}:1`,
    widthShare: Math.min(1, aspect / sensorAspect),
    lensModel: lens?.name,
    tStop: numberIn(lens?.tStop) ?? numberIn(known?.tStop),
    cameraModel: body?.camera || undefined,
    sensorMode,
    ...(circle > 0 && needed > circle && { vignette: { circle, needed } }),
  }
}

/** Degrees from north, where the plan has a compass. */
export function bearingOf(
  { rotation }: Pick<FloorPlanNode, 'rotation'>,
  nodes: readonly Pick<FloorPlanNode, 'type' | 'rotation'>[],
): number | undefined {
  const compass = nodes.find(({ type }) => type === 'compass')
  return compass && (((rotation - compass.rotation) % 360) + 360) % 360
}
