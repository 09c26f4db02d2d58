export interface FoundFile {
  /** Names from the root down, joined by "/". */
  path: string
  handle: FileSystemFileHandle
}

export interface Walked {
  files: FoundFile[]
  /** Paths of all folders: also an empty one belongs to the card. */
  folders: string[]
}

const byCode = (one: string, other: string) => (one < other ? -1 : one > other ? 1 : 0)

/**
 * Everything in a directory, in the order of character codes. It throws when it is aborted or can't read on: half an
 * answer would pass for a whole one.
 */
export async function walkFiles(root: FileSystemDirectoryHandle, signal?: AbortSignal): Promise<Walked> {
  const files: FoundFile[] = []
  const folders: string[] = []
  const walk = async (directory: FileSystemDirectoryHandle, above: string) => {
    signal?.throwIfAborted()
    const inside: [string, FileSystemDirectoryHandle][] = []
    for await (const [name, handle] of directory.entries()) {
      signal?.throwIfAborted()
      if (handle.kind === 'file') files.push({ path: above + name, handle: handle as FileSystemFileHandle })
      else inside.push([above + name, handle as FileSystemDirectoryHandle])
    }
    for (const [path, folder] of inside) {
      folders.push(path)
      await walk(folder, `${path}/`)
    }
  }
  await walk(root, '')
  return { files: files.sort((a, b) => byCode(a.path, b.path)), folders: folders.sort(byCode) }
}

/** A name as most drives compare it: "a.mov" is "A.MOV", and "ü" has two forms. */
export const foldPath = (path: string): string => path.normalize('NFC').toLowerCase()
