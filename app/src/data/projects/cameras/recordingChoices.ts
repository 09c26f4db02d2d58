/*
 * Reads from the device catalogue how a camera can record, and uses that to clean a camera package
 * when its body is exchanged. recordingChoices gathers modes and codecs, which the lists over all
 * cameras reuse and which withCameraModel compares with the package. An empty list means
 * throughout that nothing is known, not that nothing is possible, so it never clears a choice.
 */
import { deviceTable, deviceValue, findDevice, portTypes } from '@/data/devices'
import { compareNames } from '@/shared/utils/compareNames'
import { isRecord } from '@/shared/utils/plain'
import type { CameraPackage, CatalogDevice, DeviceCatalog, MediaNeed, RecordingSettings } from '@/types'
import { resolveColorScience } from './colorScience'

type Catalog = DeviceCatalog | null | undefined

export interface SensorMode {
  name: string
  /** "4608 × 3164"; empty where the catalogue has none. */
  resolution: string
}

/**
 * A value that is no list gives an empty one, and entries other than text are dropped.
 */
const textsOf = (device: CatalogDevice | undefined, key: string): string[] => {
  const value = deviceValue(device, key)
  return Array.isArray(value) ? value.filter((entry): entry is string => typeof entry === 'string') : []
}

/**
 * Both sides of a comparison go through this, so "8192x4320" and "8192 × 4320" count as the same.
 * Null and undefined give an empty string.
 */
const spaced = (resolution: unknown) => String(resolution ?? '').replace(/\s*[x×]\s*/, ' × ')

/** How a camera can record, as far as the catalogue knows. */
export function recordingChoices(camera: string | undefined, catalog: Catalog) {
  const device = findDevice(catalog, 'cameras', camera)
  const stored = deviceValue(device, 'sensorModes')
  const modes: SensorMode[] = (Array.isArray(stored) ? stored : [])
    .filter(isRecord)
    .map(({ name, resolution }) => ({ name: String(name ?? ''), resolution: spaced(resolution) }))
  // A camera without stored modes offers its resolutions instead, each serving as its own mode
  // name.
  return {
    modes: modes.length
      ? modes
      : textsOf(device, 'resolutions').map((resolution) => ({
          name: spaced(resolution),
          resolution: spaced(resolution),
        })),
    codecs: textsOf(device, 'recordingCodecs'),
  }
}

/** Every way in which some camera records. */
export const allModes = (catalog: Catalog): SensorMode[] =>
  Object.keys(deviceTable(catalog, 'cameras')).flatMap((camera) => recordingChoices(camera, catalog).modes)

/** Every codec that some camera records, for one of which nobody knows them. */
export const allCodecs = (catalog: Catalog): string[] =>
  [
    ...new Set(
      Object.values(deviceTable(catalog, 'cameras')).flatMap((device) => textsOf(device, 'recordingCodecs')),
    ),
  ].sort(compareNames)

const mediaOf = (camera: string | undefined, catalog: Catalog) =>
  portTypes(findDevice(catalog, 'cameras', camera), 'recordingMedia')

/** As many cards as before, of the kind that the new body takes. What a recorder beside it writes to stays. */
function exchangeMedia(
  { camera: before, storageMedia }: CameraPackage,
  camera: string,
  catalog: Catalog,
): MediaNeed[] | undefined {
  const ofOld = mediaOf(before, catalog)
  const ofNew = mediaOf(camera, catalog)
  return storageMedia?.map((need) => {
    const { mediaType = '', brandCapacity = '' } = need
    const [usual] = ofNew
    // A row stays if the new body lists no media, if it takes this type, or if the old body did
    // not take it either, since then something else writes to it. Otherwise the first type on the
    // new list replaces it.
    if (!usual || ofNew.includes(mediaType) || !ofOld.includes(mediaType)) return need
    return {
      ...need,
      mediaType: usual,
      brandCapacity: /^\d+ ?[GT]B$/.test(brandCapacity) ? brandCapacity : '',
    }
  })
}

/** The package with another body: what that cannot record is not carried over. */
export function withCameraModel(
  cameraPackage: CameraPackage,
  camera: string,
  catalog: Catalog,
): CameraPackage {
  const { modes, codecs } = recordingChoices(camera, catalog)
  const { codec, gamma, colorSpace, slowMotion } = cameraPackage
  const science = resolveColorScience(findDevice(catalog, 'cameras', camera))
  // A named mode is looked up by its name alone; the resolution decides only where no mode is
  // named. If neither is known, both fields are emptied together, so that no resolution is left
  // without its mode.
  const withoutStrangeMode = ({ sensorMode, recordingResolution }: RecordingSettings) => {
    const isKnown = modes.some(({ name, resolution }) =>
      sensorMode ? name === sensorMode : resolution === spaced(recordingResolution),
    )
    return modes.length > 0 && !isKnown ? { sensorMode: '', recordingResolution: '' } : {}
  }
  // The order matters: the old package is spread first, and each later line overrides it only
  // where its condition holds. A false condition spreads nothing and so keeps the old value.
  return {
    ...cameraPackage,
    camera,
    ...withoutStrangeMode(cameraPackage),
    ...(cameraPackage.storageMedia && { storageMedia: exchangeMedia(cameraPackage, camera, catalog) }),
    ...(slowMotion && { slowMotion: { ...slowMotion, ...withoutStrangeMode(slowMotion) } }),
    ...(codec && codecs.length > 0 && !codecs.includes(codec) && { codec: '' }),
    ...(gamma && science && !science.gammas.includes(gamma) && { gamma: '' }),
    ...(colorSpace && science && !science.colorSpaces.includes(colorSpace) && { colorSpace: '' }),
  }
}
