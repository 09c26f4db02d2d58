import 'fake-indexeddb/auto'
import { storageFactory } from 'opfs-mock'
import { vi } from 'vitest'
import { decompressText } from '@/data/persistence'

const createStorage = () => {
  const items = new Map<string, string>()
  return {
    items,
    getItem: (key: string) => items.get(key) ?? null,
    setItem: (key: string, text: string) => void items.set(key, String(text)),
    removeItem: (key: string) => void items.delete(key),
  }
}

interface Entry {
  kind: 'file' | 'directory'
  getFile(): Promise<Blob>
}
type Folder = Entry & { entries(): AsyncIterable<[string, Folder]> }

async function* filesIn(folder: Folder, path = ''): AsyncGenerator<[path: string, text: string]> {
  for await (const [name, entry] of folder.entries()) {
    if (entry.kind === 'directory') yield* filesIn(entry, `${path}${name}/`)
    else {
      const file = await entry.getFile()
      yield [path + name, await (name.endsWith('.gz') ? decompressText(file) : file.text())]
    }
  }
}

const answerOf = <T>(request: IDBRequest<T>) =>
  new Promise<T>((resolve, reject) => {
    request.onsuccess = () => resolve(request.result)
    request.onerror = () => reject(request.error)
  })

const textOf = (value: unknown): string =>
  JSON.stringify([value], (_key, part: unknown) =>
    part instanceof ArrayBuffer ? new TextDecoder().decode(part) : part,
  )

async function* rowsIn(name: string): AsyncGenerator<[place: string, text: string]> {
  const database = await answerOf(indexedDB.open(name))
  for (const store of database.objectStoreNames) {
    const rows = database.transaction(store).objectStore(store)
    const [keys, values] = await Promise.all([answerOf(rows.getAllKeys()), answerOf(rows.getAll())])
    for (const [index, key] of keys.entries())
      yield [`${name}/${store}/${textOf(key)}`, textOf(values[index])]
  }
  database.close()
}

/** As much of a browser as the application needs without its screens: what a device keeps, and a page in front. */
export async function openDevice(session: object, backend: { backendUrl: string }) {
  const localStorage = createStorage()
  localStorage.setItem('kvr:backend.config', JSON.stringify(backend))
  localStorage.setItem('kelvora-session', JSON.stringify(session))
  const storage = await storageFactory()
  const location = new URL('http://localhost/')
  for (const [name, value] of Object.entries({
    localStorage,
    sessionStorage: createStorage(),
    navigator: { onLine: true, storage, userAgent: '' },
    document: Object.assign(new EventTarget(), { visibilityState: 'visible', cookie: '' }),
    window: Object.assign(new EventTarget(), { location }),
  }))
    vi.stubGlobal(name, value)
  return {
    /** Everything that is kept here: where, and as text. */
    async read(): Promise<[place: string, text: string][]> {
      const found: [string, string][] = [...localStorage.items]
      for await (const file of filesIn((await storage.getDirectory()) as unknown as Folder)) found.push(file)
      for (const { name = '' } of await indexedDB.databases()) {
        for await (const row of rowsIn(name)) found.push(row)
      }
      return found
    },
  }
}
