import { measureText } from '@/data/camera-optics'
import type { FloorPlanNode } from '@/data/records/floorPlanNodes'
import { isGiven } from '@/shared/utils/plain'
import { getUserUnits } from '@/shared/utils/units'

export interface ActorProjection {
  inFrame: boolean
  /** The distance from the middle of the frame, as a part of its width. */
  x: number
  /** How far the feet are below the middle, as a part of the height. */
  y: number
  /** The person's height as a part of the frame's. */
  sizeFraction: number
  /** Metres along the axis of the lens. */
  distance: number
}

interface Lens {
  sensorWidth: number
  focalLength: number
  /** Width by height. */
  aspect: number
  /** Canvas units per metre. */
  ppm: number
}

const lensHeight = 150
const eyeHeight = 160
/** The distance from the eyes to the top of the head. */
const crown = 12
const nearest = 0.3

type Placed = Pick<FloorPlanNode, 'x' | 'y' | 'rotation' | 'properties'>

/** Where somebody stands in the picture of a camera; null behind it. */
export function projectActor(camera: Placed, actor: Placed, lens: Lens): ActorProjection | null {
  const turn = (camera.rotation * Math.PI) / 180
  const dx = (actor.x - camera.x) / lens.ppm
  const dy = (actor.y - camera.y) / lens.ppm
  const distance = dx * Math.sin(turn) - dy * Math.cos(turn)
  if (distance < nearest) return null
  // The width of the frame at this distance, in metres.
  const width = (distance * lens.sensorWidth) / lens.focalLength
  const height = width / lens.aspect
  const tall = ((Number(actor.properties.heightCm) || eyeHeight) + crown) / 100
  const x = (dx * Math.cos(turn) + dy * Math.sin(turn)) / width
  const y = (Number(camera.properties.heightCm) || lensHeight) / 100 / height
  const sizeFraction = tall / height
  const isBeside = Math.abs(x) > 0.5 + 0.25 / width
  return { inFrame: !isBeside && y > -0.5 && y - sizeFraction < 0.5, x, y, sizeFraction, distance }
}

export interface ViewfinderMetadata {
  scene?: string
  shot?: string
  cameraLabel?: string
  lensModel?: string
  focalLengthMm?: number
  tStop?: number
  focusDistanceM?: number
  shotSize?: string
  cameraModel?: string
  sensorMode?: string
  aspectRatio?: string
  /** Degrees from north. */
  compassBearing?: number
  timestamp?: string
}

const part = (value: unknown, text: (value: never) => string) => (isGiven(value) ? text(value as never) : '')

const focusText = (metres: number) =>
  getUserUnits() === 'metric'
    ? `${metres.toFixed(1)}m`
    : measureText(metres * 1000, 'imperial', { locale: 'en' })

/** What is written into an exported frame, in up to three lines. */
export function buildBurnInLines(metadata: ViewfinderMetadata | null | undefined): string[] {
  if (!metadata) return []
  const lines = [
    [
      part(metadata.scene, (scene) => `Scene ${scene}`),
      part(metadata.shot, (shot) => `Shot ${shot}`),
      metadata.cameraLabel,
    ],
    [
      metadata.lensModel,
      part(metadata.focalLengthMm, (length: number) => `${Math.round(length)}mm`),
      part(metadata.tStop, (stop: number) => `T${stop.toFixed(1)}`),
      part(metadata.focusDistanceM, (distance: number) => `Focus ${focusText(distance)}`),
      metadata.shotSize,
    ],
    [
      metadata.cameraModel,
      metadata.sensorMode,
      part(metadata.aspectRatio, (ratio) => `Aspect ${ratio}`),
      part(metadata.compassBearing, (bearing: number) => `${Math.round(bearing)}° N`),
      metadata.timestamp,
    ],
  ]
  return lines.map((line) => line.filter(Boolean).join('  ·  ')).filter(Boolean)
}

export const frameFileName = ({ shot, cameraLabel }: ViewfinderMetadata, now = Date.now()): string => {
  const stem = shot ? `shot-${shot}` : cameraLabel?.trim().replace(/\s+/g, '-').toLowerCase() || 'viewfinder'
  return `${stem}-${now}.png`
}
