import { askCollab } from '@/core/collab/askCollab'
import { fetchConnections } from '@/data/crew-availability/services/connections'
import { notificationCenterService } from '@/data/notifications'
import { notifyCrewAccepted, notifyCrewRequest } from '@/data/notifications/factories'
import { reportWarn } from '@/shared/services/logger'
import { getSetting, setSetting } from '@/shared/services/settings'

/** Which connections this device has told of, with what stood there then. */
const settingKey = 'crew.connections'

/** Tells who wants to connect, and who has accepted, and puts requests away that were answered or withdrawn. */
export async function announceConnections(): Promise<void> {
  try {
    const connections = await askCollab(fetchConnections)
    const known = getSetting<Record<string, string>>(settingKey, {})
    setSetting(settingKey, Object.fromEntries(connections.map(({ id, status }) => [id, status])))
    for (const { id, status, isAskedByMe, displayName, email } of connections) {
      if (known[id] === status) continue
      const name = displayName || email
      if (status === 'pending' && !isAskedByMe) await notifyCrewRequest(id, name)
      if (status === 'accepted' && isAskedByMe && known[id])
        await notifyCrewAccepted({ byUserName: displayName ?? undefined, byUserEmail: email })
    }
    // Whoever has answered on any device needs no reminder.
    const open = new Set(connections.flatMap(({ id, status }) => (status === 'pending' ? [id] : [])))
    for (const [id, status] of Object.entries(known)) {
      if (status === 'pending' && !open.has(id))
        await notificationCenterService.archiveNotification(`crew_request_${id}`)
    }
  } catch (error) {
    reportWarn({ message: 'Connections could not be read', error, source: 'announceConnections' })
  }
}
