const split = (path: string) => {
  const end = path.lastIndexOf('/')
  return { above: path.slice(0, Math.max(end, 0)), name: path.slice(end + 1) }
}

/** The folders below a directory by their paths. Each is opened once, however many files wait for it. */
export function openFolders(root: FileSystemDirectoryHandle, { create }: { create: boolean }) {
  const folders = new Map<string, Promise<FileSystemDirectoryHandle>>([['', Promise.resolve(root)]])

  const open = (path: string): Promise<FileSystemDirectoryHandle> => {
    const known = folders.get(path)
    if (known !== undefined) return known
    const { above, name } = split(path)
    const opened = open(above).then((folder) => folder.getDirectoryHandle(name, { create }))
    folders.set(path, opened)
    opened.catch(() => folders.delete(path))
    return opened
  }
  /** The folder of a file, and the file's name in it. */
  const placeOf = async (path: string) => {
    const { above, name } = split(path)
    return { folder: await open(above), name }
  }
  return {
    open,
    placeOf,
    async openFile(path: string): Promise<FileSystemFileHandle> {
      const { folder, name } = await placeOf(path)
      return folder.getFileHandle(name)
    },
  }
}

/** Whether a folder still answers: a pulled drive fails in many ways. */
export async function isReadable(directory: FileSystemDirectoryHandle): Promise<boolean> {
  try {
    for await (const _ of directory.keys()) break
    return true
  } catch {
    return false
  }
}

/** A folder of the drive; null where the drive doesn't have it yet. */
export async function openSubfolder(
  drive: FileSystemDirectoryHandle,
  path: string,
): Promise<FileSystemDirectoryHandle | null> {
  try {
    return await openFolders(drive, { create: false }).open(path)
  } catch (error) {
    // A pulled drive says the same.
    if ((error as Error).name === 'NotFoundError' && (await isReadable(drive))) return null
    throw error
  }
}
