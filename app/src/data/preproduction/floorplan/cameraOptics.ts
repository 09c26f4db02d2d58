import { allCameraPackages } from '@/data/projects'
import type { FloorPlanNode } from '@/data/records/floorPlanNodes'
import type { Shot } from '@/data/records/shots'
import { isRecord } from '@/shared/utils/plain'
import type { CameraPackage, Project } from '@/types'
import { allLenses } from '../shotGear'

type CameraNode = Pick<FloorPlanNode, 'properties'>

/** A camera of the catalogue, as far as it says how wide its sensor is. */
export interface SensorSource {
  name?: string
  sensorModes?: unknown
}

const formats: [words: readonly string[], width: number][] = [
  [['super 35', 's35'], 23.6],
  [['full frame', 'ff'], 36],
  [['large format', 'lf'], 54],
  [['super 16', 's16'], 12.5],
]

const leadingNumber = (value: unknown): number | undefined => {
  const [text] = /^\s*\d+(?:[.,]\d+)?/.exec(String(value ?? '')) ?? []
  return text ? Number(text.trim().replace(',', '.')) || undefined : undefined
}

/** How wide a sensor is read out, by the mode that the camera (or, in older projects, the project) records in. */
export function sensorWidthFromSensorMode(
  project: Pick<Project, 'projectRequirements'> | undefined,
  camera: Pick<CameraPackage, 'camera' | 'sensorMode'>,
  catalogue: readonly SensorSource[] | undefined,
): number | undefined {
  const mode = camera.sensorMode || project?.projectRequirements?.cameraSpecs?.sensorMode
  if (!mode || !camera.camera || !catalogue) return undefined
  const modes = catalogue.find(({ name }) => name === camera.camera)?.sensorModes
  const known = Array.isArray(modes)
    ? modes.find((entry) => isRecord(entry) && entry.name === mode)
    : undefined
  const width = Number(known?.widthMm)
  if (width > 0) return width
  const text = mode.toLowerCase()
  return formats.find(([words]) => words.some((word) => text.includes(word)))?.[1]
}

type GearOfShot = Pick<Shot, 'camera_gear_id' | 'lens_gear_id'> | undefined

export function resolveCameraSensorWidth(
  { properties }: CameraNode,
  shot: GearOfShot,
  project: Project | undefined,
  catalogue?: readonly SensorSource[],
): number | undefined {
  const own = Number(properties.sensorWidthMm) || undefined
  const camera =
    shot?.camera_gear_id && allCameraPackages(project ?? {}).find(({ id }) => id === shot.camera_gear_id)
  if (!camera) return own
  const measured = leadingNumber((camera as { sensorModeWidthMm?: unknown }).sensorModeWidthMm)
  return measured ?? sensorWidthFromSensorMode(project, camera, catalogue) ?? own
}

/** Each camera once came onto a plan with this width, whatever it was: alone it says nothing of what somebody chose. */
const formerWidth = 24.9

/** How wide a camera on a plan sees, also before anybody has chosen how it records: then as its first mode. */
export function sensorWidthOnPlan(
  node: CameraNode,
  shot: GearOfShot,
  project: Project | undefined,
  catalogue: readonly SensorSource[],
): number {
  const chosen = chosenSensorWidth(node)
  const body = allCameraPackages(project ?? {}).find(({ id }) => id === shot?.camera_gear_id)
  const modes = catalogue.find(({ name }) => name && name === body?.camera)?.sensorModes
  const [first] = Array.isArray(modes) ? modes : []
  const sensorWidthMm = chosen ?? (Number(isRecord(first) && first.widthMm) || formerWidth)
  const properties = { ...node.properties, sensorWidthMm }
  return resolveCameraSensorWidth({ properties }, shot, project, catalogue) ?? sensorWidthMm
}

export const chosenSensorWidth = ({ properties }: CameraNode): number | undefined => {
  const own = Number(properties.sensorWidthMm) || undefined
  return own !== formerWidth || properties.isSensorChosen ? own : undefined
}

/** The ends of a lens: twice the same for one that doesn't zoom. */
export function lensRangeOf({
  focalLengthMm,
  focalLength,
}: {
  focalLengthMm?: unknown
  focalLength?: unknown
}) {
  const [, short, long] =
    /(\d+(?:\.\d+)?)(?:\s*[-–]\s*(\d+(?:\.\d+)?))?/.exec(String(focalLength ?? '')) ?? []
  const from = leadingNumber(focalLengthMm) ?? (Number(short) || undefined)
  return from ? { from, to: Math.max(from, Number(long) || from) } : undefined
}

export function resolveCameraFocalLength(
  { properties }: CameraNode,
  shot: GearOfShot,
  project: Project | undefined,
): number | undefined {
  const own = Number(properties.focalLengthMm) || undefined
  const lens = shot?.lens_gear_id && allLenses(project ?? {}).find(({ id }) => id === shot.lens_gear_id)
  const range = lens ? lensRangeOf(lens) : undefined
  if (!range) return own
  return own && own >= range.from && own <= range.to ? own : range.from
}

/** Degrees from side to side; undefined where something isn't known. */
export function angleOfView(
  sensorWidth: number | undefined,
  focalLength: number | undefined,
): number | undefined {
  if (!sensorWidth || !focalLength) return undefined
  const angle = (2 * Math.atan(sensorWidth / (2 * focalLength)) * 180) / Math.PI
  return angle > 0 ? angle : undefined
}

export const defaultVisionDistance = 250
export const defaultThrow = 200
const widestBeam = 175

/**
 * What a camera sees or a lamp lights, as three corners around the origin, looking towards negative y. It ends on a line
 * across its axis.
 */
export function coneOf(angle: number | undefined, length: number): number[] | null {
  if (!angle || angle <= 0 || angle >= 360 || length <= 0) return null
  const side = Math.tan((Math.min(angle, widestBeam) * Math.PI) / 360) * length
  return [0, 0, -side, -length, side, -length]
}

/** The package of a camera on the plan, and its place among the letters. */
export function resolveCameraPackageForNode(
  node: Pick<FloorPlanNode, 'type' | 'linked_shot_id'>,
  shotOf: (id: string) => Shot | undefined,
  project: Project | undefined,
): { cameraPackage: CameraPackage; index: number; isTemporary: boolean } | null {
  const shot = node.type === 'camera' && node.linked_shot_id ? shotOf(node.linked_shot_id) : undefined
  if (!shot?.camera_gear_id) return null
  const { cameraPackages = [], temporaryCameraPackages = [] } = project?.settings ?? {}
  const isIt = ({ id }: CameraPackage) => id === shot.camera_gear_id
  const place = cameraPackages.findIndex(isIt)
  const own = cameraPackages[place]
  if (own) return { cameraPackage: own, index: own.letterIndex ?? place, isTemporary: false }
  const temporary = temporaryCameraPackages.find(isIt)
  return temporary
    ? { cameraPackage: temporary, index: temporary.letterIndex ?? -1, isTemporary: true }
    : null
}
