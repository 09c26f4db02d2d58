/** A free entry, or one that links the gear-list row which carries it now. */
export interface SpecialSetupEntry {
  id: string
  name?: string
  quantity?: number
  deviceLibraryItemId?: string
  notes?: string
  linkedItemId?: string
  quantityOverride?: number | null
}

export interface SpecialSetup {
  id: string
  name: string
  notes?: string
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

export interface VideoDistribution {
  transmitter?: string
  backup?: string
  receivers?: unknown
  channel?: string
}

export interface Rigging {
  scenarios?: string[]
  cameraHandle?: string | string[]
  viewfinderExtension?: string
}

export interface CameraSupportSystem {
  systemType?: string
  bodyRig?: string
  vest?: string
  vestSize?: string
  zAxisArm?: string
  mount?: string
  accessories?: string[]
}

export interface TripodPreferences {
  headBrand?: string
  bowlType?: string
  tripodTypes?: string[]
  spreaderPreference?: string
}

export interface MediaNeed {
  id?: string
  /** The format, such as "CFexpress Type B". */
  mediaType?: string
  /** Maker and capacity, such as "Angelbird 1TB". */
  brandCapacity?: string
  quantity?: number
  notes?: string
}

export interface FilterNeed {
  id?: string
  type?: string
  /** Size of the filter, such as "4x5.65". */
  size?: string
  /** Strengths of the filter, with commas between: "0.3, 0.6". */
  grade?: string
  notes?: string
}

/** Ids of button functions by the number of the button; "" where a button has none. */
export interface UserButtons {
  camera?: string[]
  onboardMonitor?: string[]
  viewfinder?: string[]
}

/** What one monitoring surface shows. Texts are "" when nothing is chosen. */
export interface MonitorSurfaceSettings {
  cleanFeed: boolean
  surroundView: boolean
  statusComponentsMode: string
  statusComponents: string[]
  statusComponentOptions: string[]
  frameguides: string[]
  aspectMaskOpacity: string
  /** What is shown beside the picture: "waveform", "vectorscope", "histogram" … */
  scopes: string[]
  peaking: boolean
  /** What shows the exposure: "falseColor" or "zebra". */
  exposureAid: string
  falseColorType: string
  /** Limits of the zebra in percent. */
  zebra: { threshold: number | null; range: number | null }
}

export interface LogOutput {
  enabled: boolean
  lutLocation: string | null
}

export interface Monitoring {
  /** Where these settings apply: "viewfinder", "onboard", "builtInMonitor". */
  surfaces: string[]
  viewfinder: MonitorSurfaceSettings
  onboard: MonitorSurfaceSettings & { logOut: LogOutput }
  builtInMonitor: MonitorSurfaceSettings
  videoTransmission: MonitorSurfaceSettings & { logOut: LogOutput }
  videoDistribution: string[]
}

/** How a camera records; a text is "" when not chosen. */
export interface RecordingSettings {
  recordingResolution?: string
  sensorMode?: string
  aspectRatio?: string[]
  baseFrameRate?: string
  recordingFrameRate?: number | null
}

/** The devices that rules add where nobody chose any. */
export interface HardwareDefaults {
  smallMonitorBattery: string
  largeMonitorBattery: string
  defaultSmallMonitor: string
  defaultLargeMonitor: string
  defaultFocusMonitor: string
  defaultIosVideo: string
}

/** How a camera gets from one rig to another, step by step. */
export interface SetupTransition {
  id: string
  fromSetupId: string
  toSetupId: string
  steps: { id: string; text: string; order: number }[]
}

/** One camera's build. */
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
  powerPrefs?: Partial<HardwareDefaults> & { overrideHardwareDefaults?: boolean }
  /** Names of its gear that a person took off the gear list. */
  _offList?: string[]
  /** What somebody wrote about single devices, by the name of their field, such as "monitor". */
  notes?: Record<string, string>
  fizMotors?: string[]
  fizControllers?: string[]
  viewfinder?: string
  lenses?: unknown[]
  storageMedia?: MediaNeed[]
  matteboxFilter?: { mattebox?: string; filters?: FilterNeed[] }
  specialSetups?: SpecialSetup[]
  setupTransitions?: SetupTransition[]
  /** Temporary packages: the rental period. */
  startDate?: string
  endDate?: string
  monitoring?: Partial<Monitoring>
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
