export interface FoundFile {
  /** Names from the root down, joined by "/". */
  path: string
  handle: FileSystemFileHandle
}

const byCode = (one: string, other: string) => (one < other ? -1 : one > other ? 1 : 0)

/** So many files of a directory are handed on at a time. */
const atOnce = 64

/**
 * For each handle the browser holds 10 kB until the next clean-up, which comes late: it counts a handle as a few bytes.
 * Memory that nobody touches costs nothing, and counts.
 */
const hastenCleanUp = () => void new ArrayBuffer(4 << 20)

/**
 * Hands on everything in a directory, and answers the paths of its folders. It throws when it is aborted or can't read
 * on: half an answer would pass for a whole one. Keep
 * none of the handles where there may be many.
 */
export async function eachFile(
  root: FileSystemDirectoryHandle,
  take: (files: FoundFile[]) => Promise<void> | void,
  signal?: AbortSignal,
): Promise<string[]> {
  const folders: string[] = []
  const walk = async (directory: FileSystemDirectoryHandle, above: string) => {
    signal?.throwIfAborted()
    const inside: [string, FileSystemDirectoryHandle][] = []
    let files: FoundFile[] = []
    for await (const [name, handle] of directory.entries()) {
      signal?.throwIfAborted()
      if (handle.kind === 'file') files.push({ path: above + name, handle: handle as FileSystemFileHandle })
      else inside.push([above + name, handle as FileSystemDirectoryHandle])
      if (files.length < atOnce) continue
      await take(files)
      files = []
      hastenCleanUp()
    }
    if (files.length) await take(files)
    for (const [path, folder] of inside) {
      folders.push(path)
      await walk(folder, `${path}/`)
    }
  }
  await walk(root, '')
  return folders.sort(byCode)
}

export const sortByPath = <T extends { path: string }>(files: T[]): T[] =>
  files.sort((a, b) => byCode(a.path, b.path))

/** All files in a directory, hash lists too, in the order of character codes. */
export async function enumerateFiles(
  directory: FileSystemDirectoryHandle,
  signal?: AbortSignal,
): Promise<FoundFile[]> {
  const files: FoundFile[] = []
  await eachFile(directory, (found) => void files.push(...found), signal)
  return sortByPath(files)
}

/** A name as most drives compare it: "a.mov" is "A.MOV", and "ü" has two forms. */
export const foldPath = (path: string): string => path.normalize('NFC').toLowerCase()
