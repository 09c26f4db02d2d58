/** What is worth knowing of the devices of a category, the most important first. */
export interface CategorySchema {
  /**
   * `schema` puts "brand" first in each of these lists.
   */
  required: readonly string[]
  recommended: readonly string[]
  /**
   * Built without the names that are already recommended, so no attribute stands in both lists.
   */
  optional: readonly string[]
  /** Attributes that consist of parts, with the names of the parts. */
  groups: Readonly<Record<string, readonly string[]>>
}

const ports = ['type', 'notes']
const mounts = ['type', 'mount', 'notes']
/**
 * A group can only hold a flat list of names, so the parts of parts get keys of their own beside
 * `power`, such as `power_input`.
 */
const powerGroup = {
  power: ['input', 'batteryPlateSupport', 'powerDistributionOutputs'],
  power_input: ['type', 'voltageRange'],
  power_plates: ['type', 'mount'],
  power_outputs: ['type', 'voltage', 'current', 'notes'],
}
const videoGroups = { ...powerGroup, videoInputs: ports, videoOutputs: ports }

/**
 * Adds the names that all categories share. The set keeps the first place of a name given twice:
 * chargers pass `weight_g` themselves and still list it once. For batteries it is recommended, so
 * their optional names are just `stockValue`, `countryOfOrigin` and `kNumber`. Required names are
 * not compared with the other lists, so a caller must not repeat them there.
 */
const schema = (
  recommended: readonly string[] = [],
  optional: readonly string[] = [],
  groups: CategorySchema['groups'] = {},
  required: readonly string[] = [],
): CategorySchema => ({
  required: ['brand', ...required],
  recommended,
  optional: [...new Set([...optional, 'weight_g', 'stockValue', 'countryOfOrigin', 'kNumber'])].filter(
    (name) => !recommended.includes(name),
  ),
  groups,
})

/**
 * One object serves `monitors`, `directorMonitors` and `videoAssist`: a change here reaches all
 * three.
 */
const monitor = schema(['screenSizeInches', 'powerDrawWatts', 'brightnessNits'], ['wirelessTx'], videoGroups)
/**
 * Shared in the same way by `video`, `iosVideo` and `wirelessReceivers`.
 */
const wireless = schema(['powerDrawWatts', 'frequency'], ['latencyMs'], videoGroups)
/**
 * `weight_g` is recommended here and therefore drops out of the optional names, which begin with
 * `recordingCodecs`.
 */
const flying = schema(['weight_g'], ['recordingCodecs', 'resolutions'])

/**
 * The keys are the ids of categories. Required names come last in a call, so batteries pass `[]`
 * and `{}` to reach them and end up with brand, mount_type and capacity. A bare `schema()`, as for
 * consumables, requires the brand, recommends nothing and leaves the four shared names optional.
 */
export const deviceSchemas: Readonly<Record<string, CategorySchema>> = {
  accessories: schema(['type'], ['mount', 'compatibleCameras', 'connectors', 'lengthM', 'supportedMedia']),
  modifiers: schema(['type']),
  batteries: schema(['pinA', 'dtapA', 'weight_g'], [], {}, ['mount_type', 'capacity']),
  batteryHotswaps: schema(['pinA', 'weight_g'], [], powerGroup, ['mount_type']),
  chargers: schema([], ['weight_g'], {}, ['mount', 'slots']),
  cameras: schema(
    ['weight_g', 'sensorSize', 'requiredImageCircleMm', 'recordingCodecs'],
    ['sensorModes', 'resolutions', 'frameRates'],
    {
      ...powerGroup,
      videoOutputs: ports,
      fizConnectors: ports,
      recordingMedia: ports,
      viewfinder: ['resolution', 'connector', 'notes'],
      lensMount: mounts,
      timecode: ports,
      sensorModes: ['name', 'resolution', 'widthMm', 'heightMm'],
    },
    ['powerDrawWatts'],
  ),
  directorMonitors: monitor,
  filterOptions: schema(['type', 'grades']),
  fiz: schema(['powerDrawWatts'], ['powerSource'], { fizConnectors: ports }),
  iosVideo: wireless,
  lenses: schema(
    ['tStop', 'imageCircleMm', 'frontDiameterMm', 'weight_g'],
    ['lengthMm', 'minFocusMeters', 'lensType', 'rodStandard', 'needsLensSupport', 'clampOn'],
    { mountOptions: mounts },
  ),
  media: schema(['supportedMedia', 'capacityGB']),
  monitors: monitor,
  video: wireless,
  videoAssist: monitor,
  viewfinders: schema(['powerDrawWatts'], ['compatibleCameras'], {
    viewfinder: ['resolution', 'connector', 'notes'],
  }),
  wirelessReceivers: wireless,
  carts: schema(['weight_g']),
  gearList: schema(),
  audio: schema(['type'], ['connectors', 'powerDrawWatts']),
  lights: schema(['type', 'powerDrawWatts'], ['weight_g', 'colorTemperature'], powerGroup),
  gimbals: schema(['weight_g'], ['powerDrawWatts']),
  drones: flying,
  droneControllers: schema(['weight_g']),
  actionCameras: flying,
  actionCameraControllers: schema(['weight_g']),
  lightStands: schema(['weight_g']),
  flagsAndFrames: schema(['type'], ['weight_g']),
  consumables: schema(),
  productionHub: schema(['type'], ['powerDrawWatts']),
}
