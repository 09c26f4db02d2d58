import { authSettled, consentMirror, getCurrentUid, readCloudSyncConsent } from '@/data/auth'
import { loadBackendClient } from '@/data/backendClient'

const overview = '/tools/camera-simulators'

/** Counts that somebody who syncs has opened a tool, never who. Nobody has to wait for it, and it never fails. */
export async function countToolUse(path: string): Promise<void> {
  if (path === overview) return
  try {
    // Many tools are the first page of a visit, when nobody knows yet whether this person syncs.
    await authSettled()
    const uid = getCurrentUid()
    if (!uid) return
    await readCloudSyncConsent(uid)
    if (consentMirror.get().status !== 'granted') return
    const client = await loadBackendClient()
    await client?.rpc('count_tool_use', { opened: path.slice(1) })
  } catch {
    // Without a connection nobody counts.
  }
}
