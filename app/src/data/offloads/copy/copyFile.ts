import type { CardFolder } from './cardFolder'
import { type Readers, smallPart } from './fileHashes'

/** How much is handed at a time to the browser, which copies it by itself. Small files are read once for everything. */
const partBytes = 64 << 20

export interface CopyTarget {
  root: string
  folder: CardFolder
}

export interface CopyControl {
  signal: AbortSignal
  /** Resolves at once, unless somebody has paused. */
  proceed(): Promise<void>
  onWritten(root: string, bytes: number): void
  onRead(bytes: number): void
}

export interface CopiedFile {
  xxh64: string
  sha256: string
  /** Errors by the `root` of the drives that did not take the file. */
  failures: Map<string, unknown>
}

/**
 * Copies a file to several drives, and hashes it in the same reading. A drive that fails doesn't stop the others. When
 * the card fails this throws. Half a file never stays.
 */
export async function copyFile(
  file: File,
  path: string,
  targets: readonly CopyTarget[],
  readers: Readers,
  { signal, proceed, onWritten, onRead }: CopyControl,
): Promise<CopiedFile> {
  const failures = new Map<string, unknown>()
  const writers = new Map<string, FileSystemWritableFileStream>()

  const drop = async ({ root, folder }: CopyTarget) => {
    await writers
      .get(root)
      ?.abort()
      .catch(() => {}) // A pulled drive has no writer to end.
    await folder.remove(path).catch(() => {}) // What stays there is removed when the copy goes on.
  }
  const onEach = (work: (target: CopyTarget) => Promise<void>) =>
    Promise.all(
      targets
        .filter(({ root }) => !failures.has(root))
        .map(async (target) => {
          try {
            await work(target)
          } catch (error) {
            failures.set(target.root, error)
            await drop(target)
          }
        }),
    )

  await onEach(async ({ root, folder }) => {
    writers.set(root, (await folder.create(path)).writer)
  })
  const reader = await readers.open()
  try {
    for (let start = 0; start < file.size; start += partBytes) {
      await proceed()
      signal.throwIfAborted()
      const part = start || file.size > partBytes ? file.slice(start, start + partBytes) : file
      const content = part.size <= smallPart ? await part.arrayBuffer() : part
      const written = onEach(async ({ root }) => {
        await writers.get(root)?.write(content)
        onWritten(root, part.size)
      })
      // Reading and writing both end before anything is taken back.
      const [read] = await Promise.allSettled([reader.read(content, signal), written])
      if (read.status === 'rejected') throw read.reason
      onRead(part.size)
    }
    signal.throwIfAborted()
    await onEach(async ({ root }) => writers.get(root)?.close())
    const [xxh64 = '', sha256 = ''] = reader.digests()
    return { xxh64, sha256, failures }
  } catch (error) {
    await Promise.all(targets.filter(({ root }) => !failures.has(root)).map(drop))
    throw error
  } finally {
    reader.close()
  }
}
