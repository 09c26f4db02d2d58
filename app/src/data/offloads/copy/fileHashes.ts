import { createSHA256, createXXHash64, type IHasher } from 'hash-wasm'

/** No more than this of a file is in memory. */
const chunkBytes = 1 << 20

/** Makes hashers and a buffer for each file that is read at the same time, and uses them again for the next one. */
export function createReaders(kinds: readonly (() => Promise<IHasher>)[]) {
  const idle: { hashers: IHasher[]; buffer: ArrayBuffer }[] = []
  return {
    async open() {
      const reader = idle.pop() ?? {
        hashers: await Promise.all(kinds.map((create) => create())),
        buffer: new ArrayBuffer(chunkBytes),
      }
      for (const hasher of reader.hashers) hasher.init()
      return {
        /** Goes on with the next part. */
        async read(part: Blob, signal?: AbortSignal) {
          reader.buffer = await readInto(part, reader.hashers, reader.buffer, signal)
        },
        digests: () => reader.hashers.map((hasher) => hasher.digest()),
        close: () => void idle.push(reader),
      }
    },
  }
}

async function readInto(part: Blob, hashers: IHasher[], buffer: ArrayBuffer, signal?: AbortSignal) {
  if (part.size <= chunkBytes / 4) {
    // A stream costs more than these few bytes.
    const bytes = new Uint8Array(await part.arrayBuffer())
    for (const hasher of hashers) hasher.update(bytes)
    return buffer
  }
  const reader = part.stream().getReader({ mode: 'byob' })
  let free = buffer
  try {
    for (;;) {
      signal?.throwIfAborted()
      const { done, value } = await reader.read(new Uint8Array(free))
      if (!value) throw new DOMException('The file was closed while it was read', 'AbortError')
      free = value.buffer as ArrayBuffer
      if (done) return free
      for (const hasher of hashers) hasher.update(value)
    }
  } finally {
    reader.releaseLock()
  }
}

export type Readers = ReturnType<typeof createReaders>

export const sourceReaders = () => createReaders([createXXHash64, createSHA256])
export const copyReaders = () => createReaders([createXXHash64])
