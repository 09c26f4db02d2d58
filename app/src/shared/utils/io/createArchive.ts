import { Zip, ZipDeflate, ZipPassThrough } from 'fflate'

export interface Archive {
  /** Pictures and the like are packed already: `isPacked` saves the time for another try. */
  add(name: string, bytes: Uint8Array, options?: { isPacked?: boolean }): void
  /** A large file that is packed already, piece by piece: the page goes on meanwhile. */
  addFile(name: string, file: Blob): Promise<void>
  finish(): Blob
}

const pieceSize = 2_000_000

/** A ZIP file that grows file by file. */
export function createArchive(): Archive {
  const parts: BlobPart[] = []
  let failure: Error | null = null
  const zip = new Zip((error, chunk) => {
    if (error) failure = error
    else parts.push(chunk as Uint8Array<ArrayBuffer>)
  })
  return {
    add(name, bytes, { isPacked } = {}) {
      const entry = isPacked ? new ZipPassThrough(name) : new ZipDeflate(name, { level: 6 })
      zip.add(entry)
      entry.push(bytes, true)
    },
    async addFile(name, file) {
      const entry = new ZipPassThrough(name)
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
