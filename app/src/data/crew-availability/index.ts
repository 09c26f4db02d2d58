// Who of a crew is free on which day.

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
  daysFor,
  withBookedDay,
  withNextStatus,
} from './crewDays'
export { crewWeeks } from './crewWeeks'
