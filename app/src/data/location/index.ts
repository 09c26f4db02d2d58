export { createAnswerMemory } from './answerMemory'
export { type Coordinates, coordinatesText, parseCoordinates } from './coordinates'
export { type DeviceLocation, getDeviceLocation } from './deviceLocation'
export { distanceBetween } from './distanceBetween'
export { findPoint } from './findPoint'
export { type GeocodedPlace, geocodeAddress } from './geocodeAddress'
export { mapsAppLink, routeLink } from './mapsAppLink'
export { mapsLink } from './mapsLink'
export {
  findStop,
  groupMasterLocations,
  type LocationGroups,
  resolveShootLocation,
  resolveStopLocation,
  type StopLocation,
  withMaster,
} from './shootLocations'
export { computeSunTimes, type SunTimes, sunTimeText } from './sunTimes'
export { fetchViaThirdPartyProxy } from './thirdPartyProxy'
export { timeZoneAt } from './timeZoneAt'
export {
  formatTravelDuration,
  getTravelTime,
  lastTravelTime,
  type Route,
  type TravelTime,
} from './travelTimeService'
