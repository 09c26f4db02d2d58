import { projectOfPart } from '@/core/collab'
import { getLoaded, isLoaded } from '@/core/records'
import { partKinds } from '@/data/projectParts'
import { projects } from '@/data/records/projects'
import { throughSteps } from '@/shared/utils/inSlices'

/** What records say of a picture or a document: its place in the private files of whoever added it. */
const reference = /\{OPFS\}:((?:images|documents\/[^/"\\]+)\/[^/"\\]+)/g

/** Records never change, so each is searched once. */
const known = new WeakMap<object, readonly string[]>()

function namesIn(record: object): readonly string[] {
  const names =
    known.get(record) ?? [...JSON.stringify(record).matchAll(reference)].map(([, name = '']) => name)
  known.set(record, names)
  return names
}

export type FileNames = ReadonlyMap<string, ReadonlySet<string>>

/** The files that each project and its parts name, as far as this page has loaded them. */
export async function findFileNames(signal: AbortSignal): Promise<FileNames> {
  const byProject = new Map<string, Set<string>>()
  function* look() {
    for (const kind of [projects as (typeof partKinds)[number], ...partKinds].filter((one) => isLoaded(one)))
      for (const record of getLoaded(kind)) {
        yield
        const names = record.deleted ? [] : namesIn(record)
        if (!names.length) continue
        const projectId = projectOfPart(kind.key, record) ?? record.id
        const all = byProject.get(projectId) ?? new Set()
        byProject.set(projectId, all)
        for (const name of names) all.add(name)
      }
  }
  await throughSteps(look(), signal)
  return byProject
}
