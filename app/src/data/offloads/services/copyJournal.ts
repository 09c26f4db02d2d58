import { reportWarn } from '@/shared/services/logger'
import { changesLater } from '../copy/changesLater'
import type { CardFile, CopyJournal, JournalStore } from '../copy/journal'
import { isSameCard } from '../copy/readCard'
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

/** The journals of all copies, without the files of their cards. */
export const listJournals = async () => (await dataManagementDb.open()).getAll('copies')

/** A card on which so much was added since may be the same one: a Mac leaves its own files there. */
const mostAddedBytes = 1_000_000

const bytesOf = (files: readonly CardFile[]) => files.reduce((sum, { size }) => sum + size, 0)
const lastingFiles = (files: readonly CardFile[]) => files.filter(({ path }) => !changesLater(path))

/** The copies that took just these files, whatever card they were meant for. */
export async function findCopiesOf(files: readonly CardFile[]): Promise<string[]> {
  const database = await dataManagementDb.open()
  const lasting = lastingFiles(files)
  const bytes = bytesOf(files)
  const found: string[] = []
  for (const { id, progress } of await listJournals()) {
    // The files of a card can be many: only those of likely ones are read.
    if (!lasting.length || Math.abs((progress.bytes ?? 0) - bytes) > mostAddedBytes) continue
    const card = await database.get('copiedCards', id)
    if (card && isSameCard(lastingFiles(card.files), lasting)) found.push(id)
  }
  return found
}

export async function forgetJournal(id: string): Promise<void> {
  const transaction = (await dataManagementDb.open()).transaction(stores, 'readwrite')
  await Promise.all([
    transaction.objectStore('copies').delete(id),
    transaction.objectStore('copiedCards').delete(id),
    transaction.objectStore('copiedFiles').delete(filesOf(id)),
    transaction.done,
  ])
}
