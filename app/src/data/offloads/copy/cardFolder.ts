import { isReadable, openFolders } from './folders'

/** Chromium writes into this file first, and it takes the place of the other when the writer closes. */
export const halfWritten = '.crswap'

const isGone = (error: unknown) => (error as Error).name === 'NotFoundError'

async function removeIfThere(folder: FileSystemDirectoryHandle, name: string): Promise<void> {
  await folder.removeEntry(name).catch((error: unknown) => {
    if (!isGone(error)) throw error
  })
}

/** What a killed browser has left beside a file that is written anew: the next writer takes another name for its own. */
export const removeHalf = (folder: FileSystemDirectoryHandle, name: string) =>
  removeIfThere(folder, name + halfWritten)

export type CardFolder = Awaited<ReturnType<typeof openCardFolder>>

/** The folder of a card on one drive. Without `create` it throws where there is none. */
export async function openCardFolder(
  drive: FileSystemDirectoryHandle,
  names: readonly string[],
  { create }: { create: boolean },
) {
  let parent = drive
  let directory = drive
  for (const name of names) {
    parent = directory
    directory = await directory.getDirectoryHandle(name, { create })
  }
  const { open: makeFolder, openFile, placeOf } = openFolders(directory, { create: true })

  return {
    directory,
    /** The folder of the lists that lie beside the card. */
    parent,
    makeFolder,
    async find(path: string): Promise<FileSystemFileHandle | null> {
      try {
        return await openFile(path)
      } catch (error) {
        if (isGone(error)) return null
        throw error
      }
    },
    /** Whether a write of the browser broke off there. */
    async isHalfWritten(path: string): Promise<boolean> {
      const { folder, name } = await placeOf(path)
      return folder.getFileHandle(name + halfWritten).then(
        () => true,
        () => false,
      )
    },
    /** Nothing of that name may be there. */
    async create(path: string) {
      const { folder, name } = await placeOf(path)
      const handle = await folder.getFileHandle(name, { create: true })
      return { handle, writer: await handle.createWritable() }
    },
    /** Takes away an own file, whole or half. */
    async remove(path: string): Promise<void> {
      const { folder, name } = await placeOf(path)
      await removeHalf(folder, name)
      await removeIfThere(folder, name)
    },
    /** Whether the drive still answers: a pulled one fails in many ways. */
    isThere: () => isReadable(directory),
  }
}
