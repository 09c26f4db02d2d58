// Places: their coordinates, time zone and sun, and the way there.

export { type Coordinates, coordinatesText, parseCoordinates } from './coordinates'
export { distanceBetween } from './distanceBetween'
export { isSetAside, type LocationStatus, locationStatuses, readLocationStatus } from './locationStatus'
export { directionsLink, mapsAppLink, pointOrAddress, routeLink } from './mapsAppLink'
export { mapsLink } from './mapsLink'
export {
  findStop,
  groupMasterLocations,
  type LocationGroups,
  resolveShootLocation,
  resolveStopLocation,
  type StopLocation,
  whereIs,
  withMaster,
} from './shootLocations'
export { computeSunTimes, type SunTimes, sunTimeText } from './sunTimes'
export { timeZoneAt } from './timeZoneAt'
