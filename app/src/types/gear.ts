export type GearStatus = 'needed' | 'requested' | 'approved' | 'canceled'
export type Department = 'camera' | 'lighting' | 'grip' | 'audio'

export interface ProviderAssignment {
  id: string
  /** "owned_user", "owned_contact", "rental", "crewmember", "shared_connected_crew", "client"; other texts label themselves. */
  type: string
  /** Units that this provider supplies; absent means all of them. */
  quantity?: number
  color?: string
  /** Whoever plans with this rental house chose the colour, for all projects and for paper. */
  isOwnColor?: boolean
  rentalHouseIds?: string[]
  crewMemberId?: string
  ownedGearItemId?: string
  deviceLibraryItemId?: string
  ownerUid?: string
  ownerName?: string
  _sourceLabel?: string
  /** What a rental house or a connection asks for it, for one day of the rental period. */
  customRate?: number
  /**
   * What a connection asks for it by the agreement, or a rental house by its offer, as `customRate` is: as long as both are
   * equal, that one follows. With the days for which it is paid, and the currency of a connection where that isn't the
   * budget's.
   */
  agreedRate?: number
  agreedDays?: number
  agreedCurrency?: string
  /**
   * Entries that this one took in when their rows became one. Whoever joined them may see no prices: the devices that have
   * what was agreed for both add it up.
   */
  joinedIds?: readonly string[]
  _priceHidden?: boolean
  _sharedFromUserId?: string
  _sharedFromName?: string
  _connectionId?: string
  _requestStatus?: string
  /** Written into export copies only. */
  _displayName?: string
  /** Older versions wrote the provider's name here; it is only read. */
  name?: string
}

/**
 * What a camera package or a rule said of a generated row when it was last written. By it the next generation finds the
 * row again after a person renamed or moved it, and tells a person's change of a value from the package's own.
 */
export interface GeneratedAs {
  name: string
  category?: string
  /** The dated card of a temporary package. */
  packageCardId?: string
  /** The only package that the row is for: it stands apart from an equal one of other cameras, from which it differs. */
  packageId?: string
  quantity?: number
  /** The quantity that a person typed over it: it stays, however the need changes. */
  ownQuantity?: number
  /** How many more the package asks for, which rows that people typed provide. */
  typedUnits?: number
  details?: string
  /** The details of the row as they were worded then, in whatever language. */
  wording?: string
  cameras?: string[]
  /** Somebody ran the rule although it was off or its conditions did not hold: it is no surplus later. */
  isForced?: true
}

/** What customs ask about a thing, for one unit. Own gear has the same fields. */
export interface CustomsFields {
  /** One serial number for each unit. */
  serial_numbers?: string[]
  /** What a new one costs, in euros. */
  replacement_value?: number | null
  weight_kg?: number | null
  /** The country in two letters, such as "DE". */
  country_of_origin?: string | null
  hs_tariff_code?: string | null
  photo_url?: string | null
}

/** What features add to a row. Each section has its fields, shapes and ids in `data/records/row-sections`. */
// biome-ignore lint/suspicious/noEmptyInterface: the files of the sections fill it
export interface GearRowSections {}

/** One line of a gear list. */
export interface GearItem extends GearRowSections {
  id: string
  name: string
  quantity: number
  details?: string
  notes?: string
  status?: GearStatus
  deviceLibraryItemId?: string
  /** Older name of `deviceLibraryItemId`: read where that is missing, cleared and remapped with it. */
  device_library_item_id?: string
  providerAssignments?: ProviderAssignment[]
  cameraAssignment?: string
  /** The camera of each unit, in the order of the units; an empty entry means none. */
  cameraAssignments?: (string | null | undefined)[]
  label?: string
  subItems?: GearItem[]
  price?: number | string
  unitPrice?: number | string
  provider?: string
  packageId?: string
  /** The row is gone since the last export: only comparisons show it. */
  _isRemoved?: boolean
  /** Older versions wrote the rental house here; it is only read. */
  rentalHouse?: string
}

/** One section of a gear list; those of the temporary gear carry a booking period. */
export interface Category {
  id: string
  name: string
  notes?: string
  /** The department of a permanent category; absent means "camera". */
  department?: Department
  items: GearItem[]
  dateMode?: 'range' | 'specific'
  startDate?: string
  endDate?: string
  specificDates?: string[]
  packageCardId?: string
  packageCardLabel?: string
  /** Time tracking writes into this category, whatever name people give it. */
  isFromTimeTracking?: boolean
  /** The name under which a lamp on a floor plan brought it here. */
  madeForPlan?: string
}
