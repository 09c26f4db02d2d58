import { reportError } from '@/shared/services/logger'
import { loadPlugin } from '@/shared/services/native'
import { storageNames } from '@/shared/services/storageNames'

/** A copy in the phone's Documents folder, which outlives the web storage of the application. */
interface FilesystemPlugin {
  writeFile(options: {
    path: string
    data: string
    directory: 'DOCUMENTS'
    encoding: 'utf8'
    recursive: boolean
  }): Promise<unknown>
  readFile(options: { path: string; directory: 'DOCUMENTS'; encoding: 'utf8' }): Promise<{ data: string }>
}

const file = { path: storageNames.documentsCopy, directory: 'DOCUMENTS', encoding: 'utf8' } as const
const source = (operation: string) => `filesystemBackup.${operation}`

export async function writeFullBackupToFilesystem(value: unknown): Promise<void> {
  try {
    const files = await loadPlugin<FilesystemPlugin>('Filesystem')
    await files?.writeFile({ ...file, data: JSON.stringify(value), recursive: true })
  } catch (error) {
    reportError({
      message: 'The copy in the Documents folder could not be written',
      error,
      source: source('writeFullBackupToFilesystem'),
    })
  }
}

export async function readFullBackupFromFilesystem(): Promise<unknown> {
  try {
    const files = await loadPlugin<FilesystemPlugin>('Filesystem')
    const text = (await files?.readFile(file))?.data
    return text ? (JSON.parse(text) as unknown) : null
  } catch (error) {
    if (!String((error as Error | null)?.message).includes('does not exist')) {
      reportError({
        message: 'The copy in the Documents folder could not be read',
        error,
        source: source('readFullBackupFromFilesystem'),
      })
    }
    return null
  }
}
