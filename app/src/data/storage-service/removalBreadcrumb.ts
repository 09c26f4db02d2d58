import { readStoredSession } from '@/data/auth'
import { type BackendClient, loadBackendClient } from '@/data/backendClient'
import type { OpenRecord } from '@/types'

/**
 * Notes in the project's activity log which code removed a project from this device, so that a removal that
 * nobody wanted can be traced.
 */
const breadcrumbsPerPage = 20
const recordId = /^[\w-]{1,200}$/

let written = 0
let isSwitchedOff = false

function isRefusal({ message, code }: { message: string; code?: string }): boolean {
  return code === '42501' || /permission denied|row-level security|not authorized/i.test(message)
}

interface BreadcrumbPorts {
  loadClient: () => Promise<BackendClient | null>
  readSession: typeof readStoredSession
}

/** Notes a removal. Never throws, and lets nobody wait for the backend. */
export function recordRemovalBreadcrumb(
  projectId: string,
  path: string,
  details: OpenRecord = {},
  ports: BreadcrumbPorts = { loadClient: loadBackendClient, readSession: readStoredSession },
): void {
  if (isSwitchedOff || written >= breadcrumbsPerPage) return
  if (typeof projectId !== 'string' || !recordId.test(projectId)) return
  written += 1
  const trace = new Error('removal-breadcrumb').stack?.split('\n').slice(2, 7) ?? []
  const stack = trace.map((line) => line.trim()).join(' | ')
  insert(ports, projectId, { path, ...details, stack }).catch(() => {}) // only a trace: the removal goes on
}

async function insert({ loadClient, readSession }: BreadcrumbPorts, projectId: string, details: OpenRecord) {
  const client = (await readSession()) && (await loadClient())
  if (!client) return
  // The server adds who it was, and takes no other name.
  const { error } = await client.from('project_activity_log').insert({
    project_id: projectId,
    action: 'debug_local_removal',
    target_type: 'project',
    target_id: projectId,
    details,
  })
  if (error && isRefusal(error)) isSwitchedOff = true
}
