import { needBackendClient } from '@/data/backendClient'
import { createCrewAvailabilityService } from './crewAvailabilityService'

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
  answerConnection,
  askToConnect,
  type CrewConnection,
  endConnection,
  fetchConnections,
  fetchCrewAvailability,
} from './connections'
export {
  type CrewPhase,
  crewPhases,
  crewStatusOn,
  isBooked,
  withBookedDay,
  withNextStatus,
} from './crewDays'

export const crewAvailabilityService = createCrewAvailabilityService(needBackendClient)
