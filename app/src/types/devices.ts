import type { OpenRecord } from './record'

/** One device's specification in the catalogue; every field is optional. */
export interface CatalogDevice extends OpenRecord {
  id?: string
  name?: string
  brand?: string
  factoryId?: string
  subcategory?: string
  /** Backend rows keep their specification here instead of in top-level fields. */
  attributes?: OpenRecord | DeviceAttribute[]
  aliases?: string[]
  notes?: string
  powerDrawWatts?: number
}

export type DeviceTable = Record<string, CatalogDevice>

/**
 * Category key, then device name, then specification. `fiz` and `accessories` are grouped one level deeper,
 * `accessories.cables` twice. Read it through `data/devices`, which skips the metadata keys that tables may hold.
 */
export interface DeviceCatalog {
  [category: string]: unknown
}

export type DeviceAttributeType = 'string' | 'number' | 'boolean' | 'array'

export interface DeviceAttribute extends OpenRecord {
  id: string
  name: string
  displayName: string
  type: DeviceAttributeType
  value: unknown
  unit?: string
  category?: string
  sortOrder?: number
  quantity?: number
}

/** One device of the device library, stock or custom. */
export interface LibraryItem extends OpenRecord {
  id: string
  name: string
  brand?: string
  model?: string
  category?: string
  subcategory?: string
  details?: string
  notes?: string
  dateAdded?: string
  attributes?: DeviceAttribute[]
  stockDeviceId?: string
  emoji?: string
  isStock?: boolean
  isCustom?: boolean
  source?: string
  aliases?: string[]
  kNumber?: string | null
  verified_source?: string
  stockValue?: number | null
  countryOfOrigin?: string | null
  isCase?: boolean
  photoUrl?: string | null
  _doNotSync?: boolean
  _hasOverride?: boolean
  _overrideUpdatedAt?: string
}

/** What a user changed on one stock device. The newest catalogue row shows through everywhere else. */
export interface StockOverride extends OpenRecord {
  /** Id of the device; older data lacks it until this version has read it. */
  id?: string
  stockDeviceId: string
  category: string
  /** Changed top-level fields; `attributes` holds changed attributes by name, "" where one was cleared. */
  fields: OpenRecord & { attributes?: OpenRecord }
  updatedAt: string
}

/** The user's library: custom devices, favourites and changes to stock devices. */
export interface DeviceLibraryState extends OpenRecord {
  items: LibraryItem[]
  favoriteIds?: string[]
  /** Somebody has put their favorites in order: `favoriteIds` says in which. */
  hasOwnOrder?: boolean
  stockOverrides?: StockOverride[]
}
