import type { SupabaseClient } from '@supabase/supabase-js'
import type { Difference } from '@/shared/utils/difference'
import { patience } from '../backendClient/patience'
import { createBackendSyncServer } from '../sync/rows/backendSyncServer'
import { deleteSharedProject, registerProject, removeMember } from './collabProjectMembership'
import type {
  CollabServer,
  SharedProjectHead,
  SharedSnapshot,
  SnapshotPart,
  SnapshotUpdate,
  Written,
} from './collabServer'

interface HeadRow {
  project_id: string
  project_name: string
  owner_uid: string
  role: SharedProjectHead['role']
  can_view_budget: boolean
  can_view_all_contracts: boolean
  version: number | null
  budget_version: number | null
  hash?: string | null
  budget_hash?: string | null
  ends_at: string | null
}

interface SnapshotRow {
  version: number
  hash: string
  schema_version: number
  updated_at: string
  updated_by_uid: string | null
  updated_by_device_id: string | null
  known_hash?: string | null
  data?: object
  changes?: readonly Difference[]
}

const toHead = (row: HeadRow): SharedProjectHead => ({
  projectId: row.project_id,
  projectName: row.project_name,
  ownerUid: row.owner_uid,
  role: row.role,
  canViewBudget: row.can_view_budget === true,
  canViewAllContracts: row.can_view_all_contracts === true,
  version: row.version,
  budgetVersion: row.budget_version,
  hash: row.hash,
  budgetHash: row.budget_hash,
  endsAt: row.ends_at ?? undefined,
})

const toSharedSnapshot = (row: SnapshotRow | null): SharedSnapshot | null =>
  row && {
    version: row.version,
    hash: row.hash,
    schemaVersion: row.schema_version,
    updatedAt: row.updated_at,
    updatedByUid: row.updated_by_uid,
    updatedByDeviceId: row.updated_by_device_id,
    ...(row.known_hash && { knownHash: row.known_hash }),
    ...(row.data && { data: row.data }),
    ...(row.changes && { changes: row.changes }),
  }

/** What the server calls the values of an update. */
export const toUpdateRow = (
  project: string,
  part: SnapshotPart,
  { baseVersion, difference, data, hash, schemaVersion }: SnapshotUpdate,
) => ({
  project,
  budget: part === 'budget',
  base_version: baseVersion,
  difference: difference ?? null,
  data: data ?? null,
  hash,
  schema_version: schemaVersion,
})

/** Speaks to the backend for whoever is signed in with this client. */
export function createCollabProjectService(
  client: Pick<SupabaseClient, 'rpc' | 'from'>,
  uid: string,
  deviceId: string,
): CollabServer {
  return {
    async listProjects() {
      const { data } = await client.rpc('list_shared_projects').abortSignal(patience()).throwOnError()
      return (data as HeadRow[]).map(toHead)
    },
    async getProjectSnapshot(project, part, knownVersion = null) {
      const { data } = await client
        .rpc('get_project_snapshot', { project, budget: part === 'budget', known_version: knownVersion })
        .abortSignal(patience())
        .throwOnError()
      return toSharedSnapshot(data as SnapshotRow | null)
    },
    async listWritten(projectId, part, knownVersion) {
      const { data } = await client
        .from('project_changes')
        .select('uid:updated_by_uid, difference')
        .match({ project_id: projectId, of_budget: part === 'budget' })
        .gt('version', knownVersion)
        .order('version', { ascending: false })
        .abortSignal(patience())
        .throwOnError()
      return data as Written[]
    },
    async hasLost(project, version, hash) {
      const known = { project, known_version: version, known_hash: hash }
      const { data, error } = await client.rpc('has_lost_project', known).abortSignal(patience())
      // A server without this procedure is itself older than this page, as after the way back from an update.
      if (error && error.code !== 'PGRST202') throw error
      return error ? true : data === true
    },
    async getLastSnapshot(project, part) {
      const { data } = await client
        .rpc('get_last_snapshot', { project, budget: part === 'budget' })
        .abortSignal(patience())
        .throwOnError()
      return toSharedSnapshot(data as SnapshotRow | null)
    },
    async updateSnapshot(project, part, given) {
      const update = {
        ...toUpdateRow(project, part, given),
        device_id: deviceId,
        own_rev: given.ownRev ?? null,
      }
      const answer = await client
        .rpc('update_project_snapshot', update)
        .abortSignal(patience(JSON.stringify(update).length))
        .throwOnError()
      return (answer.data as { version?: number }).version ?? null
    },
    async handInPrices(project, rates) {
      await client.rpc('hand_in_gear_prices', { project, rates }).abortSignal(patience()).throwOnError()
    },
    register: (projectId) => registerProject(client, projectId, uid),
    leave: (projectId, isOwner) =>
      isOwner ? deleteSharedProject(client, projectId) : removeMember(client, projectId, uid),
    async deleteForGood(project, known) {
      const { data } = await client
        .rpc('delete_shared_project', { project, known })
        .abortSignal(patience())
        .throwOnError()
      return data as boolean
    },
    async findOwnRecord(projectId) {
      const { data } = await client
        .from('sync_entities')
        .select('rev, hash, deleted, updatedAt:updated_at')
        .match({ uid, type: 'projects', entity_id: projectId })
        .abortSignal(patience())
        .maybeSingle()
        .throwOnError()
      return data
    },
    keepVersions: (ownerUid, rows) => createBackendSyncServer(client, ownerUid).keepVersions(rows),
    fetchVersions: (ownerUid, ids) => createBackendSyncServer(client, ownerUid).fetchVersions(ids),
  }
}
