/** An in-memory private file system, as far as the application uses it. */
const missing = (name: string) => new DOMException(`${name} is not there`, 'NotFoundError')

class InMemoryFile {
  readonly kind = 'file'
  readonly name: string
  content = new Blob()
  constructor(name: string) {
    this.name = name
  }
  getFile = async () => new File([this.content], this.name)
  /**
   * Parts are collected apart from the file and replace its whole content only on `close`. Until
   * then, and after `abort`, `getFile` still gives the old content.
   */
  createWritable = async () => {
    const written: BlobPart[] = []
    return {
      write: async (part: BlobPart) => void written.push(part),
      close: async () => {
        this.content = new Blob(written)
      },
      abort: async () => {},
    }
  }
}

class InMemoryFolder {
  readonly kind = 'directory'
  readonly entriesByName = new Map<string, InMemoryFile | InMemoryFolder>()
  readonly name: string
  constructor(name = '') {
    this.name = name
  }
  /**
   * Without `create` the second argument is false, so a missing name makes `find` throw, which the
   * async function turns into a rejected promise.
   */
  getFileHandle = async (name: string, { create = false } = {}) =>
    this.find(name, create && new InMemoryFile(name))
  getDirectoryHandle = async (name: string, { create = false } = {}) =>
    this.find(name, create && new InMemoryFolder(name))
  removeEntry = async (name: string) => {
    if (!this.entriesByName.delete(name)) throw missing(name)
  }
  entries = () => this.entriesByName.entries()
  keys = () => this.entriesByName.keys()
  values = () => this.entriesByName.values()
  /**
   * An entry that is already there wins over `created`, so asking again with `create` keeps the
   * file's content.
   */
  private find(name: string, created: InMemoryFile | InMemoryFolder | false) {
    const entry = this.entriesByName.get(name) ?? created
    if (!entry) throw missing(name)
    this.entriesByName.set(name, entry)
    return entry
  }
}

/** Stands in for `navigator.storage`: `vi.stubGlobal('navigator', { storage: inMemoryStorage() })`. */
export function inMemoryStorage() {
  // One root for each call of `inMemoryStorage`: every `getDirectory` on that storage sees the
  // same files, while a new storage starts empty.
  const root = new InMemoryFolder()
  return { getDirectory: async () => root }
}
