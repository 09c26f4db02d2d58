import type { CameraPackage } from './cameraPackage'
import type { Category } from './gear'
import type { OpenRecord } from './record'
import type { ShootSchedule } from './schedule'

export interface CrewMember extends OpenRecord {
  id: string
  contactId?: string
  name?: string
  role?: string
  phone?: string
  email?: string
}

export interface SelectedLens extends OpenRecord {
  id?: string
  name?: string
  cameraPackageIds?: string[]
}

export interface ProjectRequirements extends OpenRecord {
  lenses?: OpenRecord & { selectedLenses?: SelectedLens[] }
  vehicles?: unknown[]
  cameraSpecs?: OpenRecord
}

export interface ProjectSettings extends OpenRecord {
  cameraPackages?: CameraPackage[]
  temporaryCameraPackages?: CameraPackage[]
  insuranceSettings?: OpenRecord & {
    includeOwnedGear?: boolean
    includeSubRentals?: boolean
    includeRentalHouseGear?: boolean
  }
}

/** The exported gear-list state; holds at least the categories with their ids, names and items. */
export interface ProjectSnapshot extends OpenRecord {
  categories?: Category[]
  temporaryGear?: Category[]
}

export interface ProjectVersion extends OpenRecord {
  /** "v" and the version number. */
  id: string
  version: number
  createdAt: string
  /** Travels as a row of its own when the project is synced. */
  snapshot?: ProjectSnapshot
}

export interface Baseline extends OpenRecord {
  createdAt: string
  version: number
  snapshot: ProjectSnapshot
}

export interface Project extends OpenRecord {
  id: string
  name: string
  slug?: string
  ownerUid?: string
  client?: string
  /** ISO 8601. */
  lastEdited?: string
  /** The permanent gear list, in display order. */
  categories: Category[]
  temporaryGear: Category[]
  crew?: CrewMember[]
  temporaryCrew?: CrewMember[]
  shootSchedule?: ShootSchedule
  settings?: ProjectSettings
  projectRequirements?: ProjectRequirements
  /** Number of the next gear-list version. */
  version?: number
  syncRev?: number
  versionHistory?: ProjectVersion[]
  baseline?: Baseline | null
  lastExportedAt?: string
  lastExportedVersion?: number
  folderId?: string | null
  sortOrder?: number
  archived?: boolean
  deletedAt?: string | null
  /** One of the project colours of the design ("blue", "green" ...). */
  color?: string
}

/** A set-up from which projects start; it can hold further sections of a project. */
export interface ProjectTemplate extends OpenRecord {
  id: string
  name: string
  description?: string
  tags?: string[]
  /** ISO 8601; null before the first use. */
  lastUsed?: string | null
  useCount?: number
  categories?: Category[]
  temporaryGear?: Category[]
  settings?: ProjectSettings
}
