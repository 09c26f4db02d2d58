import { addRecord, loadRecords, updateRecords } from '@/core/records'
import { copyParts, isPartOf, nameCopies, partKinds, partsOf } from '@/data/projectParts'
import { reportError } from '@/shared/services/logger'
import type { OpenRecord } from '@/types'
import { getWholeState } from '../state/appStore'

const automatic = { isAutomatic: true, keepEditTime: true }

const write = (parts: Record<string, OpenRecord[]>, isLong: boolean) => {
  for (const kind of partKinds)
    if (!!kind.isLong === isLong) for (const part of parts[kind.key] ?? []) addRecord(kind, part, automatic)
}

const longKinds = partKinds.filter(({ isLong }) => isLong)

/** Long lists may have to be read first; whatever shows a project's parts gets them as they come. */
const onceLoaded = (work: () => void) =>
  Promise.all(longKinds.map((kind) => loadRecords(kind)))
    .then(work)
    .catch((error: unknown) =>
      reportError({ message: 'Parts of a project were left out', error, source: 'projectParts' }),
    )

/** Call it before the project is copied: what the project says of its parts has to name their copies. */
export function prepareCopies(projectId: string, ids: Map<string, string>): () => Promise<void> {
  const parts = partsOf(getWholeState(), projectId)
  nameCopies(parts, projectId, ids)
  return () => {
    write(copyParts(parts, ids), false)
    return onceLoaded(() => {
      const all = partsOf(getWholeState(), projectId)
      nameCopies(all, projectId, ids)
      write(copyParts(all, ids), true)
    })
  }
}

/** Removes whatever belongs to a project that is deleted for good. */
export function removeParts(projectId: string): Promise<void> {
  const remove = (kinds: typeof partKinds) => {
    for (const kind of kinds) {
      const isPart = isPartOf(kind, projectId)
      updateRecords(kind, (all) => (all.some(isPart) ? all.filter((part) => !isPart(part)) : all), automatic)
    }
  }
  remove(partKinds.filter(({ isLong }) => !isLong))
  return onceLoaded(() => remove(longKinds))
}
