import { subscribeToChanges } from '@/core/records'
import { projects } from '@/data/records/projects'
import { syncDb } from '@/data/sync/syncDb'
import { createSyncNotes } from '@/data/sync/syncNotes'
import { reportError } from '@/shared/services/logger'
import type { Project } from '@/types'

const deletedProjects = 'deletedProjects'
const mostKept = 200
const notes = createSyncNotes(syncDb)
let last: Promise<unknown> = Promise.resolve()

/** Changes the ids of the projects that were deleted here for good, one change after the other. */
function change(edit: (ids: readonly string[]) => readonly string[]): Promise<void> {
  const turn = last.then(async () =>
    notes.write(deletedProjects, edit((await notes.read<readonly string[]>(deletedProjects)) ?? [])),
  )
  last = turn.catch((error: unknown) =>
    reportError({ message: 'A deletion was not noted', error, source: 'followReturns' }),
  )
  return last as Promise<void>
}

/** Remembers a project that its person deletes for good, in case another device brings it back. */
export const noteDeletion = (id: string): Promise<void> =>
  change((ids) => [id, ...ids.filter((other) => other !== id)].slice(0, mostKept))

/** Calls back for each project that was deleted here for good and comes back from elsewhere. Answers how to stop. */
export const followReturns = (onReturn: (project: Project) => void): (() => void) =>
  subscribeToChanges((changes, { received }) => {
    const come = received
      ? changes.filter(({ key, before, after }) => key === projects.key && !before && after)
      : []
    if (!come.length) return
    void change((ids) => {
      for (const { id, after } of come) {
        if (ids.includes(id)) onReturn(after as Project)
      }
      return ids.filter((id) => !come.some((one) => one.id === id))
    })
  })
