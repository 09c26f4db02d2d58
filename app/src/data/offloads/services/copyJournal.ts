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

const stores = ['copies', 'copiedCards', 'copiedFiles'] as const

async function begin({ files, present, ...copy }: CopyJournal) {
  const transaction = (await dataManagementDb.open()).transaction(stores, 'readwrite')
  void transaction.objectStore('copies').put(copy)
  void transaction.objectStore('copiedCards').put({ id: copy.id, files, present })
  await transaction.done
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
    const [copy, card] = await Promise.all([database.get('copies', id), database.get('copiedCards', id)])
    if (!copy || !card) return null
    return { copy: { ...copy, ...card }, files: await database.getAll('copiedFiles', filesOf(id)) }
  },
  begin: (copy) => orWarn(begin(copy)),
  note: (id, files, progress) => orWarn(note(id, files, progress)),
}

/** Without the files of their cards. */
export const listJournals = async () => (await dataManagementDb.open()).getAll('copies')

export async function forgetJournal(id: string): Promise<void> {
  const transaction = (await dataManagementDb.open()).transaction(stores, 'readwrite')
  await Promise.all([
    transaction.objectStore('copies').delete(id),
    transaction.objectStore('copiedCards').delete(id),
    transaction.objectStore('copiedFiles').delete(filesOf(id)),
    transaction.done,
  ])
}
