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

/** One camera's build. Fields beyond these are filled by the package normaliser and copied unchanged. */
export interface CameraPackage extends OpenRecord {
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
  storageMedia?: unknown[]
  matteboxFilter?: OpenRecord & { filters?: unknown[] }
  specialSetups?: SpecialSetup[]
  setupTransitions?: unknown[]
  /** Temporary packages: the rental period. */
  startDate?: string
  endDate?: string
  monitoring?: OpenRecord & { videoDistribution?: unknown }
  videoDistribution?: VideoDistribution
  cameraSupportSystem?: OpenRecord
  rigging?: unknown
  userButtons?: unknown
  tripodPreferences?: OpenRecord
  slowMotion?: OpenRecord
  recordingResolution?: string
  sensorMode?: string
  codec?: string
  colorSpace?: string
  gamma?: string
  baseFrameRate?: string
  recordingFrameRate?: number | null
  aspectRatio?: unknown[]
  diagramAvailable?: boolean
}
