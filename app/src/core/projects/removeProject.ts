import { getRecord, getRecords, inOneStep, removeRecord } from '@/core/records'
import type { Removal } from '@/data/companions'
import type { RecordsByKind } from '@/data/projectParts'
import { projects } from '@/data/records/projects'
import { rentalTransactions } from '@/data/records/rentalTransactions'
import { sharedProjects } from '@/data/records/sharedProjects'
import { syncDb } from '@/data/sync/syncDb'
import { createSyncNotes } from '@/data/sync/syncNotes'
import { reportError } from '@/shared/services/logger'
import { setSetting } from '@/shared/services/settings'
import type { Project } from '@/types'
import { whenSaved } from '../state'
import { removeCompanions } from './companions'
import { noteDeletion } from './followReturns'
import { findFollowing, removeFollowing } from './projectParts'

/** Set while a removal is under way, for the next start: the page may close in the middle of one. */
const unfinishedRemovals = 'projectRemovals'

export interface Unfinished {
  project: Project
  records: RecordsByKind
  reason: Removal['reason']
}

const longestWaitMs = 10_000
const notes = createSyncNotes(syncDb)
const readUnfinished = async () => (await notes.read<readonly Unfinished[]>(unfinishedRemovals)) ?? []

async function note(change: (all: readonly Unfinished[]) => readonly Unfinished[]): Promise<void> {
  try {
    const left = change(await readUnfinished())
    await notes.write(unfinishedRemovals, left)
    setSetting(unfinishedRemovals, left.length > 0 || null)
  } catch (error) {
    // The removal itself goes on; only a page that closes now would leave something behind.
    reportError({ message: 'A removal was not noted', error, source: 'removeProject' })
  }
}

const without = (id: string) => (all: readonly Unfinished[]) => all.filter(({ project }) => project.id !== id)

/** Notes a removal, so that the next start finishes it if this page does not. */
export const noteRemoval = (removal: Unfinished): Promise<void> =>
  note((all) => [...without(removal.project.id)(all), removal])

async function removeRest({ project, records, reason }: Unfinished): Promise<boolean> {
  // Until the removal is saved, the project may come back, and would lack its files. While saves fail, the next start
  // goes on.
  const tooLate = new Promise<boolean>((resolve) => setTimeout(() => resolve(false), longestWaitMs))
  if (!(await Promise.race([whenSaved().then(() => true), tooLate]))) return false
  const { errors } = await removeCompanions(project, reason, records)
  if (!errors.length) await note(without(project.id))
  return !errors.length
}

/** Finds sub-rentals that only mirror the project's gear; those that others rely on stay. */
async function findMirrors(projectId: string) {
  const linked = getRecords(rentalTransactions).filter(
    ({ linked_project_id }) => linked_project_id === projectId,
  )
  if (!linked.length) return []
  const { followsProject, hasPaper } = await import('@/data/rental')
  return linked
    .filter((rental) => followsProject(rental) && !hasPaper(rental))
    .map((rental) => ({ ...rental }))
}

/**
 * Deletes a project for good, with all that belongs to it, here and in the cloud. Answers false where something could not
 * be removed from this device; the next start tries again.
 */
export async function removeProject(id: string): Promise<boolean> {
  const project = getRecord(projects, id)
  if (!project) return true
  const mirrors = await findMirrors(id)
  const records = { ...(await findFollowing(id)), [rentalTransactions.key]: mirrors }
  const removal = { project, records, reason: 'deleted' } as const
  await noteRemoval(removal)
  await noteDeletion(id)
  inOneStep(
    () => {
      removeRecord(projects, id)
      removeFollowing(records)
      for (const mirror of mirrors) removeRecord(rentalTransactions, mirror.id)
    },
    { isAutomatic: true },
  )
  return removeRest(removal)
}

/** Goes on where a page was closed. A project that is here was not deleted after all. */
export async function finishRemovals(): Promise<void> {
  for (const removal of await readUnfinished()) {
    const { id } = removal.project
    // The project went as a record because its owner began to share it, or its person was invited again.
    const isShared = removal.reason !== 'deleted' && getRecord(sharedProjects, id)
    if (getRecord(projects, id) || isShared) await note(without(id))
    else await removeRest(removal)
  }
}
