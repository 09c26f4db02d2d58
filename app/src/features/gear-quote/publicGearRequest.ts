import { needBackendClient } from '@/data/backendClient'
import { sendPublicRequest } from '@/data/gear-requests/services/publicGearRequests'
import type { GearRequestPort } from '@/shared/contexts/registries'

export const sendGearRequest: GearRequestPort['sendGearRequest'] = async (link, request) =>
  sendPublicRequest(await needBackendClient(), link, request)
