import { recordKinds } from '@/data/records'
import { projects } from '@/data/records/projects'
import { marksOf } from '../marksOf'
import type { SyncedKind } from '../syncedKinds'
import type { SyncState } from '../syncPorts'
import { deletedHash } from './computeHash'

const never = Number.POSITIVE_INFINITY

/**
 * Tells which records stay although another device has deleted them: those that went with a project which stays, because
 * it was edited here.
 */
export function createKeptWithProject(state: Pick<SyncState, 'read'>) {
  /** Projects of this turn, with the numbers of their deletions. */
  const projectsHere = new Map<string, number>()

  /** The number of a deletion that the project has outlived, also in an earlier turn. */
  function deletionOf(projectId: string): number {
    const { version } = marksOf(state, projects.syncsAs ?? '', projectId)
    const hasStayed = version?.hash === deletedHash && !!state.read(projects.key, projectId)
    return projectsHere.get(projectId) ?? (hasStayed ? version.rev : never)
  }

  /** The same for the project with which a record goes, also by way of others. */
  function deletionFor(kind: SyncedKind | undefined, record: object | undefined): number {
    if (kind?.shape !== 'list' || !record || kind.goesWith?.stays?.(record as never)) return never
    const fields: readonly string[] = kind.partOf ? [kind.partOf] : (kind.goesWith?.by ?? [])
    const deletions = fields.map((field) => {
      const key = kind.refersTo?.[field]
      const id = (record as Record<string, unknown>)[field]
      if (typeof key !== 'string' || typeof id !== 'string') return never
      return key === projects.key
        ? deletionOf(id)
        : deletionFor(recordKinds.get(key) as SyncedKind | undefined, state.read(key, id))
    })
    return Math.min(never, ...deletions)
  }

  return {
    noteProject: (id: string, rev: number) => void projectsHere.set(id, rev),
    /** What was deleted before its project went for its own sake, and stays deleted. */
    isKept: (kind: SyncedKind, record: object, rev: number) => deletionFor(kind, record) < rev,
  }
}
