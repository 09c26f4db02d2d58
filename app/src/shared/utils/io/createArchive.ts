import { Zip, ZipDeflate, ZipPassThrough } from 'fflate'

/** Four tables take four bytes at a time: checksums are most of the work on files that are packed already. */
const tables = Array.from({ length: 4 }, () => new Uint32Array(256))

function fillTables() {
  for (let byte = 0; byte < 256; byte++) {
    let value = byte
    for (let table = 0; table < 4; table++) {
      for (let bit = 0; bit < 8; bit++) {
        value = value & 1 ? (value >>> 1) ^ 0xedb88320 : value >>> 1
      }
      ;(tables[table] as Uint32Array)[byte] = value
    }
  }
}

/** Adds bytes to the checksum of what stands before them. */
function addToChecksum(before: number, bytes: Uint8Array): number {
  const [one, two, three, four] = tables as [Uint32Array, Uint32Array, Uint32Array, Uint32Array]
  if (!one[1]) fillTables()
  let sum = ~before
  let at = 0
  for (const end = bytes.length - 3; at < end; at += 4) {
    sum ^=
      (bytes[at] as number) |
      ((bytes[at + 1] as number) << 8) |
      ((bytes[at + 2] as number) << 16) |
      ((bytes[at + 3] as number) << 24)
    sum =
      (four[sum & 255] as number) ^
      (three[(sum >>> 8) & 255] as number) ^
      (two[(sum >>> 16) & 255] as number) ^
      (one[sum >>> 24] as number)
  }
  for (; at < bytes.length; at++) sum = (sum >>> 8) ^ (one[(sum ^ (bytes[at] as number)) & 255] as number)
  return ~sum >>> 0
}

class StoredFile extends ZipPassThrough {
  override push(chunk: Uint8Array, isLast?: boolean) {
    this.crc = addToChecksum(this.crc ?? 0, chunk)
    this.size += chunk.length
    this.process(chunk as Uint8Array<ArrayBuffer>, Boolean(isLast))
  }
}

export interface Archive {
  /**
   * A file, whole or in pieces, one behind the other. Pictures and the like are packed already: `isPacked` saves the
   * time for another try.
   */
  add(name: string, bytes: Uint8Array | readonly Uint8Array[], options?: { isPacked?: boolean }): void
  /** A large file that is packed already, piece by piece: the page goes on meanwhile. */
  addFile(name: string, file: Blob): Promise<void>
  finish(): Blob
}

const pieceSize = 2_000_000
/** How many bytes the page holds; browsers put the rest on the disk. */
const heldSize = 50_000_000

/** A ZIP file that grows file by file. */
export function createArchive(): Archive {
  let parts: BlobPart[] = []
  let held = 0
  let failure: Error | null = null
  const zip = new Zip((error, chunk) => {
    if (error) failure = error
    else parts.push(chunk as Uint8Array<ArrayBuffer>)
    held += chunk?.length ?? 0
    if (held < heldSize) return
    parts = [new Blob(parts)]
    held = 0
  })
  return {
    add(name, bytes, { isPacked } = {}) {
      const entry = isPacked ? new StoredFile(name) : new ZipDeflate(name, { level: 6 })
      zip.add(entry)
      const pieces = [bytes].flat()
      for (const [index, piece] of pieces.entries()) entry.push(piece, index === pieces.length - 1)
    },
    async addFile(name, file) {
      const entry = new StoredFile(name)
      zip.add(entry)
      for (let start = 0; start === 0 || start < file.size; start += pieceSize) {
        const piece = await file.slice(start, start + pieceSize).arrayBuffer()
        entry.push(new Uint8Array(piece), start + pieceSize >= file.size)
      }
    },
    finish() {
      zip.end()
      if (failure) throw failure
      return new Blob(parts, { type: 'application/zip' })
    },
  }
}
