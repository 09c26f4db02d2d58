import { deviceValue, findDevice } from '@/data/devices'
import { isRecord } from '@/shared/utils/plain'
import type { CameraPackage, DeviceCatalog, ProjectRequirements } from '@/types'

export interface DepthOfFieldInput {
  cameraId?: string
  sensorWidthMm?: number
  sensorHeightMm?: number
  focalLength?: number
  aperture?: number
}

const numberIn = (text: string, pattern: RegExp): number | undefined => {
  const match = pattern.exec(text)?.[1]
  return match ? Number(match.replace(',', '.')) : undefined
}

/** What the depth-of-field simulator can take over from a package; a zoom starts at its wide end. */
export function depthOfFieldInput(
  cameraPackage: CameraPackage,
  requirements: ProjectRequirements | undefined,
  catalog: DeviceCatalog | null | undefined,
): DepthOfFieldInput {
  const camera = findDevice(catalog, 'cameras', cameraPackage.camera)
  const stored = deviceValue(camera, 'sensorModes')
  const modes = Array.isArray(stored) ? stored.filter(isRecord) : []
  const mode = modes.find(({ name }) => name === requirements?.cameraSpecs?.sensorMode) ?? modes[0]
  const lens = requirements?.lenses?.selectedLenses?.[0]?.name ?? ''
  const values = {
    cameraId: camera?.id,
    sensorWidthMm: mode?.widthMm,
    sensorHeightMm: mode?.heightMm,
    focalLength: numberIn(lens, /(\d+(?:[.,]\d+)?)(?:\s*[-–]\s*\d+(?:[.,]\d+)?)?\s*mm/i),
    aperture: numberIn(lens, /\b[tf]\s?\/?\s?(\d+(?:[.,]\d+)?)/i),
  }
  return Object.fromEntries(Object.entries(values).filter(([, value]) => value !== undefined))
}
