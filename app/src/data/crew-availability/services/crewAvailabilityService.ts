import { needBackendClient } from '@/data/backendClient'
import { createCrewAvailabilityService } from './createCrewAvailabilityService'

export const crewAvailabilityService = createCrewAvailabilityService(needBackendClient)
