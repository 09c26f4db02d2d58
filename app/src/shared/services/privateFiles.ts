import { writeToHandle } from '@/shared/utils/io/writeToHandle'
import type { PrivateFileJob } from './privateFiles.worker'

/** Files in the browser's private file system, by their path from its root ("images/a.webp"). */

/** Only names that stay below the root: no empty, "." or ".." parts. */
export function isSafePrivatePath(path: string): boolean {
  return path
    .split('/')
    .every((part) => part.trim() !== '' && part !== '.' && part !== '..' && !part.includes('\\'))
}

async function openFolder(path: string, create: boolean): Promise<[FileSystemDirectoryHandle, string]> {
  if (!isSafePrivatePath(path)) throw new Error(`Not a path for a private file: "${path}"`)
  const folders = path.split('/')
  const name = folders.pop() as string
  let folder = await navigator.storage.getDirectory()
  for (const part of folders) folder = await folder.getDirectoryHandle(part, { create })
  return [folder, name]
}

const isMissing = (error: unknown) => error instanceof DOMException && error.name === 'NotFoundError'

type FindFile = (path: string) => Promise<Blob | null>

const sources = new Set<FindFile>()

/** Where files may be that records name and nobody has stored on this device. Answers how to take it away again. */
export function installFileSource(find: FindFile): () => void {
  sources.add(find)
  return () => void sources.delete(find)
}

async function findElsewhere(path: string): Promise<Blob | null> {
  for (const find of sources) {
    const file = await find(path).catch(() => null) // without a network it stays away
    if (file) return file
  }
  return null
}

async function fetchPrivateFile(path: string): Promise<void> {
  const found = await findElsewhere(path)
  if (found) await writePrivateFile(path, found)
}

/** Files on their way, by path. Stored twice, one that somebody holds already could no longer be read. */
const arriving = new Map<string, Promise<void>>()

export async function readPrivateFile(path: string): Promise<File | null> {
  const stored = await readStoredFile(path)
  if (stored) return stored
  const arrival = arriving.get(path) ?? fetchPrivateFile(path).finally(() => arriving.delete(path))
  arriving.set(path, arrival)
  await arrival
  return readStoredFile(path)
}

/**
 * Reads a file that is on this device, and asks nobody else for it. An empty one counts as missing: a page that is closed
 * while it writes a new file leaves nothing but the name.
 */
export async function readStoredFile(path: string): Promise<File | null> {
  try {
    const [folder, name] = await openFolder(path, false)
    const file = await (await folder.getFileHandle(name)).getFile()
    return file.size ? file : null
  } catch (error) {
    if (isMissing(error)) return null
    throw error
  }
}

/** Replaces the whole file, creating its folders. */
export async function writePrivateFile(path: string, content: Blob): Promise<void> {
  const [folder, name] = await openFolder(path, true)
  const handle = await folder.getFileHandle(name, { create: true })
  return typeof handle.createWritable === 'function'
    ? writeToHandle(handle, content)
    : writeInWorker({ path, content })
}

export async function deletePrivateFile(path: string): Promise<void> {
  try {
    const [folder, name] = await openFolder(path, false)
    await folder.removeEntry(name)
  } catch (error) {
    if (!isMissing(error)) throw error
  }
}

/** Deletes a folder with everything in it. */
export async function deletePrivateFolder(path: string): Promise<void> {
  try {
    const [folder, name] = await openFolder(path, false)
    await folder.removeEntry(name, { recursive: true })
  } catch (error) {
    if (!isMissing(error)) throw error
  }
}

/** Older Safari writes private files only in a worker. */
function writeInWorker(job: PrivateFileJob): Promise<void> {
  const worker = new Worker(new URL('./privateFiles.worker.ts', import.meta.url), { type: 'module' })
  return new Promise<void>((resolve, reject) => {
    worker.onmessage = ({ data }: MessageEvent<string | null>) =>
      data === null ? resolve() : reject(new Error(data))
    worker.onerror = () => reject(new Error('The writer of private files did not start'))
    worker.postMessage(job)
  }).finally(() => worker.terminate())
}
