export { isSetAside, type LocationStatus, locationStatuses, readLocationStatus } from '@/data/location'
export { type ExportedLocation, groupLocationsForExport } from './groupLocationsForExport'
export * from './locationFields'
