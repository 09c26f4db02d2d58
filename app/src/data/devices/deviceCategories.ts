/** Tables of the catalogue, in the order in which it is put together. */
export const DEVICE_CATEGORIES = [
  'cameras',
  'monitors',
  'video',
  'fiz',
  'batteries',
  'batteryHotswaps',
  'carts',
  'wirelessReceivers',
  'audio',
  'lights',
  'gimbals',
  'drones',
  'droneControllers',
  'actionCameras',
  'actionCameraControllers',
  'modifiers',
  'lightStands',
  'flagsAndFrames',
  'consumables',
  'accessories',
  'viewfinders',
  'directorMonitors',
  'iosVideo',
  'videoAssist',
  'media',
  'lenses',
  'filterOptions',
] as const

export type DeviceCategory = (typeof DEVICE_CATEGORIES)[number]

export const isDeviceCategory = (key: string): key is DeviceCategory =>
  (DEVICE_CATEGORIES as readonly string[]).includes(key)

/** Categories whose devices stand in named groups, one level deeper. */
export const GROUPED_CATEGORIES: readonly string[] = ['fiz', 'accessories']

/** Categories that the device library shows under "Accessories". */
export const ACCESSORIES_CHILD_CATEGORIES: readonly string[] = [
  'chargers',
  'batteryPlates',
  'cables',
  'cages',
  'cameraSupport',
  'cardReaders',
  'matteboxes',
  'rigging',
]

/** Keys that describe a table itself and never name a device in it. */
const reservedNames = new Set([
  'factoryId',
  'id',
  'name',
  'isCase',
  'power',
  '__proto__',
  'constructor',
  'prototype',
])

export const isReservedName = (name: string): boolean => reservedNames.has(name)

const displayNames: Record<string, string> = {
  fiz: 'Lens Control',
  iosVideo: 'iOS Video',
  batteryHotswaps: 'Battery Hotswaps',
  wirelessReceivers: 'Wireless Receivers',
  actionCameras: 'Action Cameras',
  directorMonitors: "Director's Monitors",
  videoAssist: 'Video Assist',
  filterOptions: 'Filter Options',
  cables_fiz: 'FIZ Cables',
  cables_power: 'Power Cables',
  cables_video: 'Video Cables',
  consumables: 'Consumables',
  flagsAndFrames: 'Flags and Frames',
}

/** The English name of a category or subcategory; screens use it as the default of their own lookup. */
export function formatCategoryName(category: string): string {
  if (Object.hasOwn(displayNames, category)) return displayNames[category] as string
  if (category.includes(' ')) return category
  const words = category.replace(/([A-Z])/g, ' $1')
  return (words.charAt(0).toUpperCase() + words.slice(1)).trim()
}

const attributeCategories: Record<string, readonly string[]> = {
  Power: [
    'powerDrawWatts',
    'powerOptions',
    'voltageRange',
    'voltage',
    'pinA',
    'dtapA',
    'capacity',
    'powerDistributionOutputs',
  ],
  Physical: [
    'weight_g',
    'weightKg',
    'length',
    'lengthM',
    'lengthMm',
    'dimensionsMm',
    'dimensionsCm',
    'diameterMm',
  ],
  Mounting: ['mount', 'lensMount', 'rodStandard'],
  Recording: ['recordingCodecs', 'resolutions', 'frameRates', 'sensorModes', 'recordingMedia'],
  'I/O': ['videoOutputs', 'videoInputs', 'fizConnectors'],
  Display: ['screenSizeInches', 'brightnessNits', 'viewfinder'],
  Identification: ['type', 'model', 'kNumber'],
}

const categoryOfAttribute = new Map(
  Object.entries(attributeCategories).flatMap(([category, keys]) => keys.map((key) => [key, category])),
)

export const getAttributeCategory = (key: string): string => categoryOfAttribute.get(key) ?? 'General'
