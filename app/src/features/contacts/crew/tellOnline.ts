import { askCollab } from '@/core/collab/askCollab'
import { getCurrentUid, subscribeToAuth } from '@/data/auth'
import { loadBackendClient } from '@/data/backendClient'
import { fetchConnections } from '@/data/crew-availability/services/connections'
import { showOnline } from '@/data/crew-availability/services/online'
import { eventBus } from '@/shared/services/eventBus'
import { reportInfo } from '@/shared/services/logger'

/** Whoever is connected with somebody tells them that the application is open here. */
export function tellOnline(): void {
  let told: { uid: string; stop: () => void } | null = null
  const end = () => {
    told?.stop()
    told = null
  }
  const look = async () => {
    const uid = getCurrentUid()
    if (told && told.uid !== uid) end()
    if (!uid) return
    try {
      const connections = await askCollab(fetchConnections)
      const isConnected = connections.some(({ status }) => status === 'accepted')
      const client = await loadBackendClient()
      if (!isConnected || !client || getCurrentUid() !== uid) end()
      else told ??= { uid, stop: showOnline(client, uid) }
    } catch (error) {
      reportInfo({ message: 'Connections wait for a network', error, source: 'tellOnline' })
    }
  }
  eventBus.subscribe('collab:connections-changed', () => void look())
  subscribeToAuth(() => void look())
  void look()
}
