import { createSHA256, createXXHash64, type IHasher } from 'hash-wasm'

/** Larger pieces cost as much processor time. */
const chunkBytes = 64 << 10
/** A stream costs more than reading so few bytes at once. */
export const smallPart = 256 << 10

/** How many streams hash at once: with four of them Chromium 156 forgets now and then to go on with one. */
const mostStreams = 2
/** How long a read may stand still, as while a drive wakes up, before it begins anew where it stood. */
const patienceMs = 5_000
const mostWaits = 24

let streams = 0
const waiting: (() => void)[] = []

async function inTurn<T>(work: () => Promise<T>): Promise<T> {
  if (streams < mostStreams) streams += 1
  else await new Promise<void>((resolve) => waiting.push(resolve))
  try {
    return await work()
  } finally {
    const next = waiting.shift()
    if (next) next()
    else streams -= 1
  }
}

/** Answers how much it has read, which is less than all of it when the stream stands still. */
async function readStream(part: Blob, hashers: readonly IHasher[], signal?: AbortSignal): Promise<number> {
  const reader = part.stream().getReader({ mode: 'byob' })
  let buffer = new ArrayBuffer(chunkBytes)
  let size = 0
  let seen = -1
  // Cancelling ends a read that waits for ever. A timer for each read would cost as much as the hashes.
  const watch = setInterval(() => {
    if (seen === size) void reader.cancel().catch(() => {})
    seen = size
  }, patienceMs)
  try {
    for (;;) {
      signal?.throwIfAborted()
      const { done, value }: ReadableStreamReadResult<Uint8Array<ArrayBuffer>> = await reader.read(
        new Uint8Array(buffer),
      )
      if (done || !value) return size
      for (const hasher of hashers) hasher.update(value)
      size += value.byteLength
      buffer = value.buffer
    }
  } finally {
    clearInterval(watch)
    reader.releaseLock()
  }
}

async function readInto(
  part: Blob | ArrayBuffer,
  hashers: readonly IHasher[],
  signal?: AbortSignal,
): Promise<void> {
  if (part instanceof ArrayBuffer || part.size <= smallPart) {
    const bytes = new Uint8Array(part instanceof ArrayBuffer ? part : await part.arrayBuffer())
    for (const hasher of hashers) hasher.update(bytes)
    return
  }
  let waits = 0
  for (let start = 0; start < part.size; ) {
    const rest = start ? part.slice(start) : part
    const size = await inTurn(() => readStream(rest, hashers, signal))
    waits = size ? 0 : waits + 1
    if (waits > mostWaits) throw new DOMException('The file does not answer', 'NotReadableError')
    start += size
  }
}

/** Makes hashers for each file that is read at the same time, and uses them again for the next one. */
export function createReaders(kinds: readonly (() => Promise<IHasher>)[]) {
  const idle: IHasher[][] = []
  return {
    async open() {
      const hashers = idle.pop() ?? (await Promise.all(kinds.map((create) => create())))
      for (const hasher of hashers) hasher.init()
      return {
        /** Goes on with the next part. */
        read: (part: Blob | ArrayBuffer, signal?: AbortSignal) => readInto(part, hashers, signal),
        digests: () => hashers.map((hasher) => hasher.digest()),
        close: () => void idle.push(hashers),
      }
    },
  }
}

export type Readers = ReturnType<typeof createReaders>

export const sourceReaders = () => createReaders([createXXHash64, createSHA256])
export const copyReaders = () => createReaders([createXXHash64])
