export {
  type Booking,
  buildDerivedBookings,
  type DayCell,
  type DayState,
  mergeAvailabilityLayers,
  resolveCrewRoster,
  type UnlinkedCrew,
} from './availabilityBoard'
export { type CrewUnavailability, normalizeCrewAvailabilityRow } from './availabilityRows'
export {
  type CrewPhase,
  crewPhases,
  crewStatusOn,
  isBooked,
  withBookedDay,
  withNextStatus,
} from './crewDays'
