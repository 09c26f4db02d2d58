import { getRecord, subscribeToChanges } from '@/core/records'
import type { Change } from '@/data/changes'
import { projects } from '@/data/records/projects'
import { type SharedProject, sharedProjects } from '@/data/records/sharedProjects'
import type { EntityRecord, Project } from '@/types'
import { projectOfPart } from '../collab/partViews'
import { finishRemovals, noteRemoval } from './removeProject'

/** The parts of a project go in the same news as the project, and not always in the same step. */
const newsMs = 1000
/** How long a project may be away that its owner begins to share: it goes as a record and comes back as a snapshot. */
const returnMs = 60_000

/** Finds what went of a project, by the keys of the state. */
function partsIn(changes: readonly Change[], projectId: string): Record<string, EntityRecord[]> {
  const parts: Record<string, EntityRecord[]> = {}
  for (const { key, before } of changes) {
    if (projectOfPart(key, before) === projectId) parts[key] = [...(parts[key] ?? []), before as EntityRecord]
  }
  return parts
}

/** Whether a project of somebody else is closed to this person, and goes on without them. */
const isLeft = (changes: readonly Change[], projectId: string): boolean =>
  changes.some(
    ({ key, id, before }) =>
      key === sharedProjects.key && id === projectId && (before as SharedProject).role !== 'owner',
  )

/** Lets go of what this device keeps for projects that another one has deleted for good, or that are closed to its person. Answers how to stop. */
export function followRemovals(): () => void {
  let removed: Change[] = []
  let timer: ReturnType<typeof setTimeout> | undefined

  async function noteAll() {
    const changes = removed
    removed = []
    const gone = changes.filter(({ key, id }) => key === projects.key && !getRecord(projects, id))
    for (const { id, before } of gone) {
      const reason = isLeft(changes, id) ? 'left' : 'elsewhere'
      await noteRemoval({ project: before as Project, records: partsIn(changes, id), reason })
    }
    if (gone.length) timer = setTimeout(() => void finishRemovals(), returnMs)
  }

  const stop = subscribeToChanges((changes, { received }) => {
    const gone = received ? changes.filter(({ before, after }) => before && !after) : []
    if (gone.length && !removed.length) setTimeout(() => void noteAll(), newsMs)
    removed.push(...gone)
  })
  return () => {
    stop()
    clearTimeout(timer)
  }
}
