import type { OpenRecord } from './record'

/** A free entry, or one that links the gear-list row which carries it now. */
export interface SpecialSetupEntry extends OpenRecord {
  id: string
  name?: string
  quantity?: number
  deviceLibraryItemId?: string
  notes?: string
  linkedItemId?: string
  quantityOverride?: number | null
}

export interface SpecialSetup extends OpenRecord {
  id: string
  name: string
  items: SpecialSetupEntry[]
  gearItems: SpecialSetupEntry[]
  cables: SpecialSetupEntry[]
}

/** The core device choice of a package; devices are named as in the catalogue, "" when not chosen. */
export interface CameraSetup {
  camera: string
  monitor: string
  wirelessTransmitter: string
  distanceSensor: string
  batteryPlate: string
  battery: string
  batteryHotswap: string
  fizMotors: string[]
  fizControllers: string[]
}

export interface VideoDistribution extends OpenRecord {
  transmitter?: string
  backup?: string
  receivers?: unknown
  channel?: string
}

export interface Rigging extends OpenRecord {
  scenarios?: string[]
  cameraHandle?: string | string[]
  viewfinderExtension?: string
}

export interface CameraSupportSystem extends OpenRecord {
  systemType?: string
  bodyRig?: string
  vest?: string
  vestSize?: string
  zAxisArm?: string
  mount?: string
  accessories?: string[]
}

export interface TripodPreferences extends OpenRecord {
  headBrand?: string
  bowlType?: string
  tripodTypes?: string[]
  spreaderPreference?: string
}

export interface MediaNeed extends OpenRecord {
  id?: string
  /** The format, such as "CFexpress Type B". */
  mediaType?: string
  /** "Angelbird 1TB" */
  brandCapacity?: string
  quantity?: number
  notes?: string
}

export interface FilterNeed extends OpenRecord {
  id?: string
  type?: string
  /** "4x5.65" */
  size?: string
  /** Several are parted by commas: "0.3, 0.6". */
  grade?: string
  notes?: string
}

/** Ids of button functions by the number of the button; "" where a button has none. */
export interface UserButtons extends OpenRecord {
  camera?: string[]
  onboardMonitor?: string[]
  viewfinder?: string[]
}

/** How a camera records; a text is "" when not chosen. */
export interface RecordingSettings extends OpenRecord {
  recordingResolution?: string
  sensorMode?: string
  aspectRatio?: string[]
  baseFrameRate?: string
  recordingFrameRate?: number | null
}

/** One camera's build. Fields beyond these are filled by the package normaliser and copied unchanged. */
export interface CameraPackage extends RecordingSettings {
  id: string
  label?: string
  /** The letter slot kept for this package (0 is A). */
  letterIndex?: number
  camera?: string
  monitor?: string
  wirelessTransmitter?: string
  distanceSensor?: string
  gimbal?: string
  ringGrip?: string
  batteryPlate?: string
  battery?: string
  batteryHotswap?: string
  /** The user's own number of batteries; absent means as many as ten hours need. */
  batteryCount?: number
  powerPrefs?: OpenRecord
  fizMotors?: string[]
  fizControllers?: string[]
  storageMedia?: MediaNeed[]
  matteboxFilter?: OpenRecord & { mattebox?: string; filters?: FilterNeed[] }
  specialSetups?: SpecialSetup[]
  setupTransitions?: unknown[]
  /** Temporary packages: the rental period. */
  startDate?: string
  endDate?: string
  monitoring?: OpenRecord & { videoDistribution?: unknown }
  videoDistribution?: VideoDistribution
  cameraSupportSystem?: CameraSupportSystem
  rigging?: Rigging
  userButtons?: UserButtons
  tripodPreferences?: TripodPreferences
  slowMotion?: RecordingSettings & { enabled?: boolean }
  codec?: string
  colorSpace?: string
  gamma?: string
  /** Whether papers show the connection diagram. */
  diagramAvailable?: boolean
  /** Devices of the diagram that somebody moved. */
  diagramPositions?: Record<string, { x: number; y: number }>
}
