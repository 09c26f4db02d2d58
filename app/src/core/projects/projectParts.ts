import { addRecord, loadRecords, updateRecords } from '@/core/records'
import {
  copyParts,
  followingKinds,
  nameCopies,
  type RecordsByKind,
  recordsToCopy,
  recordsToRemove,
} from '@/data/projectParts'
import { reportError } from '@/shared/services/logger'
import { getWholeState } from '../state/appStore'

const automatic = { isAutomatic: true, keepEditTime: true }

const write = (parts: RecordsByKind, isLong: boolean) => {
  for (const kind of followingKinds) {
    if (!!kind.isLong === isLong) {
      for (const part of parts[kind.key] ?? []) addRecord(kind, part, automatic)
    }
  }
}

const longKinds = followingKinds.filter(({ isLong }) => isLong)

/** Long lists may have to be read first; whatever shows a project's parts gets them as they come. */
const onceLoaded = (work: () => void) =>
  Promise.all(longKinds.map((kind) => loadRecords(kind)))
    .then(work)
    .catch((error: unknown) =>
      reportError({ message: 'Parts of a project were left out', error, source: 'projectParts' }),
    )

/** Prepares copies of a project's parts. Call this before the project is copied, which has to name them. */
export function prepareCopies(
  projectId: string,
  ids: Map<string, string>,
  newId?: (old: string) => string,
  find = recordsToCopy,
): () => Promise<void> {
  const parts = find(getWholeState(), projectId)
  nameCopies(parts, projectId, ids, newId)
  return () => {
    write(copyParts(parts, ids), false)
    return onceLoaded(() => {
      const all = find(getWholeState(), projectId)
      nameCopies(all, projectId, ids, newId)
      write(copyParts(all, ids), true)
    })
  }
}

/** What goes with a project that is deleted for good. What outlives it is not among it. */
export async function findFollowing(projectId: string): Promise<RecordsByKind> {
  await Promise.all(longKinds.map((kind) => loadRecords(kind)))
  return recordsToRemove(getWholeState(), projectId)
}

export function removeFollowing(records: RecordsByKind): void {
  for (const kind of followingKinds) {
    const gone = new Set((records[kind.key] ?? []).map(({ id }) => id))
    if (gone.size) updateRecords(kind, (all) => all.filter(({ id }) => !gone.has(id)), automatic)
  }
}
