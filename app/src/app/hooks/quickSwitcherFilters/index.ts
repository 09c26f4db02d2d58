export {
  byItemMatch,
  filterContacts,
  filterDeviceLibrary,
  filterOwnedGear,
  filterProjectItems,
  filterProjects,
  filterRentalHouses,
  filterTimesheetProjects,
  type ItemMatch,
  type NamedDevice,
} from './entityFilters'
export { getRecencyTimestamp, type RecencyKind, recencyBonus } from './recency'
export { createSearchBus, type SearchBus, type SearchSection, type SearchSource } from './searchBus'
