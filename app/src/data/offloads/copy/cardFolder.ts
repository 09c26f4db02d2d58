/** Chromium writes into this file first, and it takes the place of the other when the writer closes. */
const halfWritten = '.crswap'

const isGone = (error: unknown) => (error as Error).name === 'NotFoundError'

const split = (path: string) => {
  const end = path.lastIndexOf('/')
  return { above: path.slice(0, Math.max(end, 0)), name: path.slice(end + 1) }
}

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
  const folders = new Map<string, Promise<FileSystemDirectoryHandle>>([['', Promise.resolve(directory)]])

  /** Each folder is made once, however many files wait for it. */
  const makeFolder = (path: string): Promise<FileSystemDirectoryHandle> => {
    const known = folders.get(path)
    if (known !== undefined) return known
    const { above, name } = split(path)
    const made = makeFolder(above).then((folder) => folder.getDirectoryHandle(name, { create: true }))
    folders.set(path, made)
    made.catch(() => folders.delete(path))
    return made
  }

  return {
    directory,
    /** Where the lists stand that lie beside it. */
    parent,
    makeFolder,
    async find(path: string): Promise<FileSystemFileHandle | null> {
      const { above, name } = split(path)
      try {
        return await (await makeFolder(above)).getFileHandle(name)
      } catch (error) {
        if (isGone(error)) return null
        throw error
      }
    },
    /** Whether a write of the browser broke off there. */
    async isHalfWritten(path: string): Promise<boolean> {
      const { above, name } = split(path)
      return (await makeFolder(above)).getFileHandle(name + halfWritten).then(
        () => true,
        () => false,
      )
    },
    /** Nothing of that name may be there. */
    async create(path: string) {
      const { above, name } = split(path)
      const folder = await makeFolder(above)
      const handle = await folder.getFileHandle(name, { create: true })
      return { handle, writer: await handle.createWritable() }
    },
    /** Takes away an own file, whole or half. */
    async remove(path: string): Promise<void> {
      const { above, name } = split(path)
      const folder = await makeFolder(above)
      for (const left of [`${name}${halfWritten}`, name])
        await folder.removeEntry(left).catch((error: unknown) => {
          if (!isGone(error)) throw error
        })
    },
    /** Whether the drive still answers: a pulled one fails in many ways. */
    async isThere(): Promise<boolean> {
      try {
        for await (const _ of directory.keys()) break
        return true
      } catch {
        return false
      }
    },
  }
}
