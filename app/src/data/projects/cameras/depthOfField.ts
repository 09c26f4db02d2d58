import { apertureOf, findDevice, focalLengthsOf, sensorModesOf } from '@/data/devices'
import type { CameraPackage, DeviceCatalog, ProjectRequirements } from '@/types'

export interface DepthOfFieldInput {
  cameraId?: string
  sensorWidthMm?: number
  sensorHeightMm?: number
  focalLength?: number
  aperture?: number
}

/** What the depth-of-field simulator can take over from a package; a zoom starts at its wide end. */
export function depthOfFieldInput(
  cameraPackage: CameraPackage,
  requirements: ProjectRequirements | undefined,
  catalog: DeviceCatalog | null | undefined,
): DepthOfFieldInput {
  const camera = findDevice(catalog, 'cameras', cameraPackage.camera)
  const modes = sensorModesOf(camera)
  const mode = modes.find(({ name }) => name === requirements?.cameraSpecs?.sensorMode) ?? modes[0]
  const lens = requirements?.lenses?.selectedLenses?.[0]?.name ?? ''
  const values = {
    cameraId: camera?.id,
    sensorWidthMm: mode?.widthMm,
    sensorHeightMm: mode?.heightMm,
    focalLength: focalLengthsOf(lens)?.short,
    aperture: apertureOf(lens),
  }
  return Object.fromEntries(Object.entries(values).filter(([, value]) => value !== undefined))
}
