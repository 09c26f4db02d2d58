import { compareTexts } from '@/shared/utils/compareTexts'
import { hastenCleanUp } from './hastenCleanUp'

export interface FoundFile {
  /** Names from the root down, joined by "/". */
  path: string
  handle: FileSystemFileHandle
}

/** How many files of a directory are handed on at a time. */
const atOnce = 64

/** The browser tells a whole directory at once, in any case. Handles beyond these go again, and are asked for later. */
const mostHeld = 1000

interface Listed {
  name: string
  handle: FileSystemFileHandle | undefined
}

/** Shows the files of each directory below a root, and answers the paths of its folders. */
async function walk(
  root: FileSystemDirectoryHandle,
  see: (files: Listed[], above: string, directory: FileSystemDirectoryHandle) => Promise<void> | void,
  signal?: AbortSignal,
): Promise<string[]> {
  const folders: string[] = []
  const enter = async (directory: FileSystemDirectoryHandle, above: string) => {
    signal?.throwIfAborted()
    const inside: [string, FileSystemDirectoryHandle][] = []
    const files: Listed[] = []
    for await (const [name, handle] of directory.entries()) {
      signal?.throwIfAborted()
      if (handle.kind === 'directory') {
        inside.push([above + name, handle as FileSystemDirectoryHandle])
        continue
      }
      files.push({ name, handle: files.length < mostHeld ? (handle as FileSystemFileHandle) : undefined })
      if (files.length % atOnce === 0) hastenCleanUp()
    }
    await see(files, above, directory)
    for (const [path, folder] of inside) {
      folders.push(path)
      await enter(folder, `${path}/`)
    }
  }
  await enter(root, '')
  return folders.sort(compareTexts)
}

/**
 * Hands on everything in a directory, and answers the paths of its folders. It throws when it is aborted or can't read
 * on: half an answer would pass for a whole one. Keep none of the handles where there may be many.
 */
export const eachFile = (
  root: FileSystemDirectoryHandle,
  take: (files: FoundFile[]) => Promise<void> | void,
  signal?: AbortSignal,
): Promise<string[]> =>
  walk(
    root,
    async (files, above, directory) => {
      while (files.length) {
        signal?.throwIfAborted()
        const next = files.splice(0, atOnce).map(async ({ name, handle }) => ({
          path: above + name,
          handle: handle ?? (await directory.getFileHandle(name)),
        }))
        await take(await Promise.all(next))
        hastenCleanUp()
      }
    },
    signal,
  )

export const sortByPath = <T extends { path: string }>(files: T[]): T[] =>
  files.sort((a, b) => compareTexts(a.path, b.path))

/** All files in a directory, hash lists too, in the order of character codes. */
export async function enumerateFiles(
  directory: FileSystemDirectoryHandle,
  signal?: AbortSignal,
): Promise<FoundFile[]> {
  const files: FoundFile[] = []
  await eachFile(directory, (found) => void files.push(...found), signal)
  return sortByPath(files)
}

/** Their paths alone. */
export async function listRelativeFilePaths(
  directory: FileSystemDirectoryHandle,
  signal?: AbortSignal,
): Promise<Set<string>> {
  const paths = new Set<string>()
  await walk(directory, (files, above) => files.forEach(({ name }) => void paths.add(above + name)), signal)
  return paths
}

/** A name as most drives compare it: "a.mov" is "A.MOV", and "ü" has two forms. */
export const foldPath = (path: string): string => path.normalize('NFC').toLowerCase()
