/*
 * Asks the backend every 30 seconds which invoices are open on other devices. The result maps
 * invoice ids to device names. Signed out or offline, the query is disabled.
 */
import { useQuery } from '@/core/query'
import { useCurrentUid } from '@/data/auth'
import { loadBackendClient } from '@/data/backendClient'
import { readSessions } from '@/data/document-sessions/services/readSessions'
import { useOnlineStatus } from '@/shared/hooks/ui/useOnlineStatus'
import { readDeviceId } from '@/shared/services/deviceId'

/**
 * One shared map, so that the result stays the same object while there is no data.
 */
const none: ReadonlyMap<string, string> = new Map()

/** The invoices that are open on another device, while there is a network to ask. */
export function useLocks(): ReadonlyMap<string, string> {
  const uid = useCurrentUid()
  const isOnline = useOnlineStatus()
  const { data = none } = useQuery({
    queryKey: ['invoice-sessions', uid],
    queryFn: async () => {
      const client = await loadBackendClient()
      // Without a client nobody can be asked, and no invoice counts as locked.
      return client ? readSessions(client, 'invoice', readDeviceId()) : none
    },
    enabled: uid !== null && isOnline,
    refetchInterval: 30_000,
  })
  return data
}
