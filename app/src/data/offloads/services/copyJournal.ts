import { reportWarn } from '@/shared/services/logger'
import type { CopyJournal, JournalStore } from '../copy/journal'
import { dataManagementDb } from './dataManagementDb'

const filesOf = (id: string) => IDBKeyRange.bound([id, ''], [id, []])

/** Without its journal a copy goes on: the next start then compares what is on the drives. */
const orWarn = (work: Promise<unknown>) =>
  work.then(
    () => {},
    (error: unknown) =>
      reportWarn({ message: 'The journal of a copy could not be written', error, source: 'copyJournal' }),
  )

async function begin(copy: CopyJournal) {
  await (await dataManagementDb.open()).put('copies', copy)
}

const note: JournalStore['note'] = async (copyId, files, progress) => {
  const transaction = (await dataManagementDb.open()).transaction(['copies', 'copiedFiles'], 'readwrite')
  const copies = transaction.objectStore('copies')
  const copy = await copies.get(copyId)
  // A copy that somebody has deleted meanwhile leaves nothing.
  if (copy) {
    void copies.put({ ...copy, progress })
    for (const file of files) void transaction.objectStore('copiedFiles').put({ ...file, copyId })
  }
  await transaction.done
}

export const copyJournal: JournalStore = {
  async read(id) {
    const database = await dataManagementDb.open()
    const copy = await database.get('copies', id)
    return copy ? { copy, files: await database.getAll('copiedFiles', filesOf(id)) } : null
  },
  begin: (copy) => orWarn(begin(copy)),
  note: (id, files, progress) => orWarn(note(id, files, progress)),
}

export const listJournals = async (): Promise<CopyJournal[]> =>
  (await dataManagementDb.open()).getAll('copies')

export async function forgetJournal(id: string): Promise<void> {
  const transaction = (await dataManagementDb.open()).transaction(['copies', 'copiedFiles'], 'readwrite')
  await Promise.all([
    transaction.objectStore('copies').delete(id),
    transaction.objectStore('copiedFiles').delete(filesOf(id)),
    transaction.done,
  ])
}
