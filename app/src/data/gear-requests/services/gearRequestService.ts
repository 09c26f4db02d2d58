import { needBackendClient } from '@/data/backendClient'
import { createGearRequestService } from './createGearRequestService'

export const gearRequestService = createGearRequestService(needBackendClient)
