import { consentMirror } from '@/data/auth'
import { loadBackendClient } from '@/data/backendClient'

const overview = '/tools/camera-simulators'

/** Counts that somebody who syncs has opened a tool, never who. Nobody has to wait for it, and it never fails. */
export async function countToolUse(path: string): Promise<void> {
  if (path === overview || consentMirror.get().status !== 'granted') return
  try {
    const client = await loadBackendClient()
    await client?.rpc('count_tool_use', { opened: path.slice(1) })
  } catch {
    // Without a connection nobody counts.
  }
}
