/*
 * Turns the names stored in a package and its project's requirements into simulator fields, by
 * looking them up in the device catalog. What cannot be resolved to a value is left out of the
 * result.
 */
import { apertureOf, findCatalogDeviceId, findDevice, focalLengthsOf, sensorModesOf } from '@/data/devices'
import type { DofSetup } from '@/data/records/dofPresets'
import type { CameraPackage, DeviceCatalog, ProjectRequirements } from '@/types'

/** The fields as the simulator names them. */
export type DepthOfFieldInput = Partial<
  Pick<
    DofSetup,
    | 'selectedCameraId'
    | 'camera'
    | 'sensorMode'
    | 'sensorWidthMm'
    | 'sensorHeightMm'
    | 'lens'
    | 'focalLength'
    | 'aperture'
  >
>

/** What the depth-of-field simulator can take over from a package; a zoom starts at its wide end. */
export function depthOfFieldInput(
  cameraPackage: CameraPackage,
  requirements: ProjectRequirements | undefined,
  catalog: DeviceCatalog | null | undefined,
): DepthOfFieldInput {
  const camera = findDevice(catalog, 'cameras', cameraPackage.camera)
  const modes = sensorModesOf(camera)
  const chosen = cameraPackage.sensorMode || requirements?.cameraSpecs?.sensorMode
  // The package's own mode goes before the one in the requirements; a name that this camera does
  // not list gives way to its first mode.
  const mode = modes.find(({ name }) => name === chosen) ?? modes[0]
  const lens = requirements?.lenses?.selectedLenses?.[0]?.name ?? ''
  // Focal length and aperture are read from the lens name itself, so they do not depend on the
  // catalog listing that lens.
  const values = {
    selectedCameraId: findCatalogDeviceId(catalog, cameraPackage.camera ?? '') ?? undefined,
    camera: camera && cameraPackage.camera,
    sensorMode: mode?.name,
    sensorWidthMm: mode?.widthMm,
    sensorHeightMm: mode?.heightMm,
    lens: findDevice(catalog, 'lenses', lens) && lens,
    focalLength: focalLengthsOf(lens)?.short,
    aperture: apertureOf(lens),
  }
  // An undefined field would still overwrite a value when spread over another object, so its key
  // goes too.
  return Object.fromEntries(Object.entries(values).filter(([, value]) => value !== undefined))
}
