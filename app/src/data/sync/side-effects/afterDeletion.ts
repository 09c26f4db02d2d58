import { getCurrentUid } from '@/data/auth'
import { needBackendClient } from '@/data/backendClient'
import { readRecordsOf } from '@/data/persistence'
import { projects } from '@/data/records/projects'
import { sharedProjects } from '@/data/records/sharedProjects'
import { type CommonVersion, commonVersions, deletedHere } from '@/data/records/syncMarks'
import { entityKey } from '../entityKey'
import { type EffectHandler, notYet } from './drainSideEffects'

/** Whether the server has deleted the project, too: "open" until syncing tells, "stays" if it was edited elsewhere. */
async function findFate(projectId: string): Promise<'gone' | 'open' | 'stays'> {
  const id = entityKey(projects.syncsAs ?? '', projectId)
  const find = async (key: string, name: string) =>
    (await readRecordsOf(key)).records.find((record) => record.id === name)
  // Both are read before the server is asked: its answer may come just as syncing delivers the deletion, or brings the
  // project back with an edit from elsewhere. The version goes first, so that it is none that came with such an edit.
  const known = (await find(commonVersions.key, id)) as CommonVersion | undefined
  const isWaiting = await find(deletedHere.key, id)
  // While others have a project, its owner's record says nothing of it.
  if (await find(sharedProjects.key, projectId)) return isWaiting ? 'open' : 'stays'
  const client = await needBackendClient()
  const { data: record } = await client
    .from('sync_entities')
    .select('rev, deleted')
    .match({ uid: getCurrentUid(), type: projects.syncsAs, entity_id: projectId })
    .maybeSingle()
    .throwOnError()
  if (!record || record.deleted) return 'gone'
  if (!isWaiting) return 'stays'
  return known?.rev === record.rev ? 'gone' : 'open'
}

/**
 * Removes what belongs to a deleted project, such as its files, once the server has deleted it. Another device may have
 * edited the project before: then it stays, and so does all that belongs to it.
 */
export const afterDeletion =
  (remove: EffectHandler): EffectHandler =>
  async (payload, attempt) => {
    const { projectId } = payload as { projectId?: string }
    const fate = projectId ? await findFate(projectId) : 'gone' // an earlier version did not name it
    if (fate === 'open') return notYet // syncing will tell
    if (fate === 'gone') await remove(payload, attempt)
  }
