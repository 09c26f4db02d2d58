import { getCurrentUid } from '@/data/auth'
import { mayBeCalledOff } from '../statuses'
import { gearRequestService } from './gearRequestService'

export const callOffKind = 'gear-call-off'

export interface GearCallOff {
  projectId: string
  /** Why, for whoever lends the gear. */
  message: string
}

/**
 * Withdraws what somebody has asked for a project. What was agreed is its owner's to let go: they are asked, as for each
 * request that is canceled.
 */
export async function callOffGear({ projectId, message }: GearCallOff): Promise<void> {
  const uid = getCurrentUid()
  const requests = await gearRequestService.listGearRequests()
  for (const request of requests) {
    const { id, version, project_id, requester_user_id, cancellation_asked_by: asker } = request
    if (project_id !== projectId || requester_user_id !== uid) continue
    if (!mayBeCalledOff(request) || asker === uid) continue
    const { error } = asker
      ? await gearRequestService.resolveGearRequestCancellation(id, version, true)
      : await gearRequestService.cancelGearRequest(id, version, message)
    if (error) throw new Error(error) // The next try sees what has changed meanwhile.
  }
}
