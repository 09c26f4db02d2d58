export {
  byItemMatch,
  type FilterOptions,
  filterContacts,
  filterDeviceLibrary,
  filterOwnedGear,
  filterProjects,
  filterRentalHouses,
  filterTimesheetProjects,
  type ItemMatch,
  matchProjectItems,
  type NamedDevice,
} from './entityFilters'
export { getRecencyTimestamp, type RecencyKind, recencyBonus } from './recency'
export { createSearchBus, type SearchBus, type SearchSection, type SearchSource } from './searchBus'
