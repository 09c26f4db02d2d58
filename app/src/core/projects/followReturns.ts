import { subscribeToChanges } from '@/core/records'
import type { AnyList } from '@/data/recordKind'
import { type Contact, contacts } from '@/data/records/contacts'
import { customAgreements } from '@/data/records/customAgreements'
import { gearSets } from '@/data/records/gearSets'
import { projects } from '@/data/records/projects'
import { quoteTemplates } from '@/data/records/quoteTemplates'
import { templates } from '@/data/records/templates'
import { syncDb } from '@/data/sync/syncDb'
import { createSyncNotes } from '@/data/sync/syncNotes'
import { reportError } from '@/shared/services/logger'
import type { EntityRecord, Project } from '@/types'

const deletedProjects = 'deletedProjects'
const mostKept = 200
const notes = createSyncNotes(syncDb)
let last: Promise<unknown> = Promise.resolve()

type Edit = (ids: readonly string[]) => readonly string[]

/** Changes the ids of the records that were deleted here for good, one change after the other. */
function change(edit: Edit, name = deletedProjects): Promise<void> {
  const turn = last.then(async () =>
    notes.write(name, edit((await notes.read<readonly string[]>(name)) ?? []).slice(0, mostKept)),
  )
  last = turn.catch((error: unknown) =>
    reportError({ message: 'A deletion was not noted', error, source: 'followReturns' }),
  )
  return last as Promise<void>
}

/** Remembers a project that its person deletes for good, in case another device brings it back. */
export const noteDeletion = (id: string): Promise<void> =>
  change((ids) => [id, ...ids.filter((other) => other !== id)])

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

/** Calls back for records of these kinds that were deleted here and come back from elsewhere. */
const followKinds = <T extends { id: string }>(
  kinds: readonly AnyList[],
  note: string,
  onReturn: (records: readonly T[]) => void,
): (() => void) =>
  subscribeToChanges((changes, { received }) => {
    const records = changes.filter(
      ({ key, before, after }) => !before !== !after && kinds.some((kind) => kind.key === key),
    )
    if (!records.length) return
    const there = records.flatMap(({ after }) => (after ? [after as T] : []))
    const gone = received ? [] : records.flatMap(({ id, after }) => (after ? [] : id))
    void change((ids) => {
      const back = there.filter(({ id }) => ids.includes(id))
      if (received && back.length) onReturn(back)
      return [...gone, ...ids.filter((id) => !records.some((one) => one.id === id))]
    }, note)
  })

/** Calls back for the contacts that were deleted here and come back from elsewhere. Answers how to stop. */
export const followReturnedContacts = (onReturn: (people: readonly Contact[]) => void): (() => void) =>
  followKinds([contacts], 'deletedContacts', onReturn)

/** The same for what else people keep in lists of their own, and delete there by hand. */
export const followReturnedRecords = (onReturn: (records: readonly EntityRecord[]) => void): (() => void) =>
  followKinds([templates, gearSets, quoteTemplates, customAgreements], 'deletedRecords', onReturn)
