import { Zip, ZipDeflate, ZipPassThrough } from 'fflate'

export interface Archive {
  /** Pictures and the like are packed already: `isPacked` saves the time for another try. */
  add(name: string, bytes: Uint8Array, options?: { isPacked?: boolean }): void
  finish(): Blob
}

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
    finish() {
      zip.end()
      if (failure) throw failure
      return new Blob(parts, { type: 'application/zip' })
    },
  }
}
