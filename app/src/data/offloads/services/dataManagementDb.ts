import type { DBSchema } from 'idb'
import { createDatabase } from '@/shared/services/database'
import { storageNames } from '@/shared/services/storageNames'
import type { CopyJournal, JournalFile } from '../copy/journal'

export interface KeptDirectory {
  id: string
  handle?: FileSystemDirectoryHandle
  /** The place in the desktop shell, which names places by their paths. */
  volume?: { path: string; name: string }
  keptAt: string
}

/** What stays the same while a copy runs. It can be large, and the rest is written each second. */
export interface CopiedCard extends Pick<CopyJournal, 'id' | 'files' | 'present'> {}

interface DataManagementSchema extends DBSchema {
  directories: { key: string; value: KeptDirectory }
  copies: { key: string; value: Omit<CopyJournal, 'files' | 'present'> }
  copiedCards: { key: string; value: CopiedCard }
  copiedFiles: { key: [copyId: string, path: string]; value: JournalFile & { copyId: string } }
}

/** What is true of this device alone: folders that somebody let the browser use, and copies that are under way. */
export const dataManagementDb = createDatabase<DataManagementSchema>(
  storageNames.databases.dataManagement,
  1,
  (database) => {
    const names = database.objectStoreNames
    if (!names.contains('directories')) database.createObjectStore('directories', { keyPath: 'id' })
    if (!names.contains('copies')) database.createObjectStore('copies', { keyPath: 'id' })
    if (!names.contains('copiedCards')) database.createObjectStore('copiedCards', { keyPath: 'id' })
    if (!names.contains('copiedFiles'))
      database.createObjectStore('copiedFiles', { keyPath: ['copyId', 'path'] })
  },
  ['directories', 'copies', 'copiedCards', 'copiedFiles'],
)
