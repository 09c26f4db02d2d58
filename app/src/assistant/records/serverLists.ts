import { getCurrentUid } from '@/data/auth'
import { needBackendClient } from '@/data/backendClient'
import { fetchReceivedInvites } from '@/data/collab/collabProjectMembership'
import { gearRequestService } from '@/data/gear-requests/services/gearRequestService'

interface ServerRow {
  kind: string
  id: string
  name: string
  place?: string
  from?: string
  to?: string
  status: string
  direction?: 'received' | 'sent'
}

/** What waits for an answer of the person. The server alone knows it: no device keeps such records. */
export const serverLists = {
  async invitation(): Promise<ServerRow[]> {
    const invites = await fetchReceivedInvites(await needBackendClient())
    return invites.map(({ id, projectName, invitedByName, role }) => ({
      kind: 'invitation',
      id,
      name: projectName,
      ...(invitedByName && { place: invitedByName }),
      status: role,
    }))
  },
  async gearRequest(): Promise<ServerRow[]> {
    const requests = await gearRequestService.listGearRequests()
    return requests.map((request) => {
      const { id, owner_user_id, owner_name, requester_name, requester_company } = request
      const { project_title, shoot_start, shoot_end, status } = request
      const isReceived = owner_user_id === getCurrentUid()
      return {
        kind: 'gearRequest',
        id,
        name: (isReceived ? requester_name || requester_company : owner_name) || 'Somebody',
        ...(project_title && { place: project_title }),
        ...(shoot_start && { from: shoot_start }),
        ...(shoot_end && { to: shoot_end }),
        status,
        direction: isReceived ? 'received' : 'sent',
      }
    })
  },
}

export const isServerList = (kind: string | undefined): kind is keyof typeof serverLists =>
  kind !== undefined && Object.hasOwn(serverLists, kind)
