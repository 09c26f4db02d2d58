import type { DeviceLibraryState } from './devices'
import type { Project, ProjectTemplate } from './project'
import type { EntityRecord, OpenRecord } from './record'

export type { EntityRecord, OpenRecord } from './record'

export interface RentalHouse extends EntityRecord {
  name?: string
}

export interface OwnedGearItem extends EntityRecord {
  name?: string
  quantity?: number
  deviceLibraryItemId?: string
}

export interface GearSet extends EntityRecord {
  name?: string
  items?: OpenRecord[]
}

export interface Contact extends EntityRecord {
  name?: string
}

/** Everything a user keeps. One frozen object in memory; other collections are reached by their key. */
export interface AppState extends OpenRecord {
  /** Schema version of the data; absent counts as 0. */
  version?: number
  /** ISO 8601 time of the last save. */
  lastSaved?: string
  projects: Project[]
  templates: ProjectTemplate[]
  deviceLibrary: DeviceLibraryState
  contacts: Contact[]
  ownedGear: OwnedGearItem[]
  gearSets: GearSet[]
  userRentalHouses: RentalHouse[]
  preferences: OpenRecord
  history?: OpenRecord & { items?: OpenRecord[] }
}
