import type { Readers } from './fileHashes'

const partBytes = 64 << 20

interface HashOptions {
  signal: AbortSignal
  /** Resolves at once, unless somebody has paused. */
  proceed?: () => Promise<unknown>
  onRead?: (bytes: number) => void
}

/** The digests of a whole file. It throws when it is aborted or can't be read: neither may pass as checked. */
export async function hashFileHandle(
  handle: FileSystemFileHandle,
  readers: Readers,
  { signal, proceed, onRead }: HashOptions,
): Promise<string[]> {
  const content = await handle.getFile()
  const reader = await readers.open()
  try {
    for (let start = 0; start < content.size; start += partBytes) {
      await proceed?.()
      signal.throwIfAborted()
      const part = content.size > partBytes ? content.slice(start, start + partBytes) : content
      await reader.read(part, signal)
      onRead?.(part.size)
    }
    return reader.digests()
  } finally {
    reader.close()
  }
}
