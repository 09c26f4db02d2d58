import { projectOfPart } from '@/core/collab'
import { getLoaded, isLoaded } from '@/core/records'
import { filesNamedIn } from '@/core/records/namedFiles'
import { partKinds } from '@/data/projectParts'
import { projects } from '@/data/records/projects'
import { throughSteps } from '@/shared/utils/inSlices'

/** Pictures, and the papers of projects: nothing else that a record names ever leaves the device. */
const travels = (path: string) => /^(?:images|documents\/[^/]+)\/[^/]+$/.test(path)

export type FileNames = ReadonlyMap<string, ReadonlySet<string>>

/** The files that each project and its parts name, as far as this page has loaded them. */
export async function findFileNames(signal: AbortSignal): Promise<FileNames> {
  const byProject = new Map<string, Set<string>>()
  function* look() {
    for (const kind of [projects as (typeof partKinds)[number], ...partKinds].filter((one) =>
      isLoaded(one),
    )) {
      for (const record of getLoaded(kind)) {
        yield
        const names = record.deleted ? [] : filesNamedIn(record).filter(travels)
        if (!names.length) continue
        const projectId = projectOfPart(kind.key, record) ?? record.id
        const all = byProject.get(projectId) ?? new Set()
        byProject.set(projectId, all)
        for (const name of names) all.add(name)
      }
    }
  }
  await throughSteps(look(), signal)
  return byProject
}
