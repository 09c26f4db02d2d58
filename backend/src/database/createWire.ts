import { Duplex } from 'node:stream'
import type { PGlite } from '@electric-sql/pglite'

const goodbye = 'X'.charCodeAt(0)

/** How many bytes a message has at its start. Each but the very first has a letter before its length. */
function measureMessage(bytes: Buffer, isFirst: boolean): number {
  const letter = isFirst ? 0 : 1
  return bytes.length < letter + 4 ? letter + 4 : letter + bytes.readInt32BE(letter)
}

/** The embedded database as a server of PostgreSQL speaks. Each connection has its own. */
export function createWire(engine: PGlite): Duplex {
  let parts: Buffer[] = []
  let size = 0
  let needed = 0
  let isFirst = true

  /** What was sent together is answered together. */
  async function answer(): Promise<void> {
    const bytes = parts.length === 1 ? (parts[0] as Buffer) : Buffer.concat(parts)
    let end = 0
    while (end < bytes.length) {
      needed = measureMessage(bytes.subarray(end), isFirst)
      if (end + needed > bytes.length) break
      end += needed
      needed = 0
      isFirst = false
    }
    parts = [bytes.subarray(end)]
    size = bytes.length - end
    if (!end || bytes[0] === goodbye) return
    await null // Whoever asks has to finish sending before they are answered.
    await engine.execProtocolRawStream(new Uint8Array(bytes.subarray(0, end)), {
      onRawData: (data) => wire.push(Buffer.from(data)),
    })
  }

  const wire = new Duplex({
    read() {},
    write(part: Buffer, _, done) {
      parts.push(part)
      size += part.length
      if (size < needed) done()
      else answer().then(() => done(), done)
    },
    final(done) {
      wire.push(null)
      done()
    },
  })
  return wire
}
