import { openDB } from 'idb'
import { reportError, reportWarn } from '@/shared/services/logger'
import { closeAllDatabases, storageNames } from '@/shared/services/storageNames'
import { pause } from '@/shared/utils/pause'
import { markFactoryReset } from './constants'
import { reload } from './leaveWipedDevice'

const source = 'storage-service.factoryReset'
const deletionLimitMs = 5000
const removalPauseMs = 50

/** Runs one step; whatever it fails at, the next one follows. */
async function step(name: string, run: () => unknown): Promise<void> {
  try {
    await run()
  } catch (error) {
    reportError({ message: `Factory reset: ${name} failed`, error, source: `${source}.${name}` })
  }
}

/** Another tab, or a fault of the browser, may hold a deletion up for good, so waiting for it has an end. */
const withinLimit = (work: Promise<unknown>) => Promise.race([work, pause(deletionLimitMs)])

const deleteDatabase = (name: string) =>
  withinLimit(
    new Promise((resolve) => {
      const request = indexedDB.deleteDatabase(name)
      request.onsuccess = resolve
      request.onerror = resolve
    }),
  )

/** WebKit keeps some connections of pages that are gone, and then deletes nothing: what stays has to be empty. */
async function emptyDatabase(name: string): Promise<void> {
  const database = await openDB(name)
  const stores = [...database.objectStoreNames]
  if (stores.length) {
    const transaction = database.transaction(stores, 'readwrite')
    await Promise.all([...stores.map((store) => transaction.objectStore(store).clear()), transaction.done])
  }
  database.close()
}

async function deleteDatabases() {
  // The page's own connections would block every deletion.
  await closeAllDatabases()
  const names = new Set<string>(Object.values(storageNames.databases))
  try {
    const existing = ((await indexedDB.databases?.()) ?? []).flatMap(({ name }) => name ?? [])
    for (const name of existing) names.add(name)
    await withinLimit(Promise.allSettled(existing.map(emptyDatabase)))
  } catch (error) {
    reportWarn({ message: 'The databases could not be listed', error, source })
  }
  await Promise.all([...names].map(deleteDatabase))
}

/**
 * A worker that was ended holds the file that it wrote for another moment. No folder goes before that, and the next
 * start would bring everything back from the backups in it.
 */
async function removeOnceFree(root: FileSystemDirectoryHandle, name: string): Promise<void> {
  const end = Date.now() + deletionLimitMs
  for (;;) {
    try {
      return await root.removeEntry(name, { recursive: true })
    } catch (error) {
      if ((error as Error).name !== 'NoModificationAllowedError' || Date.now() > end) throw error
    }
    await pause(removalPauseMs)
  }
}

async function clearPrivateFiles() {
  const root = await navigator.storage?.getDirectory?.()
  if (!root) return
  const names: string[] = []
  for await (const name of root.keys()) names.push(name)
  for (const name of names) await step(`file ${name}`, () => removeOnceFree(root, name))
}

async function removeServiceWorkers() {
  const registrations = (await navigator.serviceWorker?.getRegistrations()) ?? []
  await withinLimit(Promise.all(registrations.map((registration) => registration.unregister())))
}

async function clearCaches() {
  if (typeof caches === 'undefined') return
  await Promise.all((await caches.keys()).map((name) => caches.delete(name)))
}

function expireCookies() {
  for (const cookie of document.cookie.split(';')) {
    const name = cookie.split('=')[0]?.trim()
    // biome-ignore lint/suspicious/noDocumentCookie: the cookie store is missing in some browsers
    if (name) document.cookie = `${name}=; expires=Thu, 01 Jan 1970 00:00:00 GMT; path=/`
  }
}

export interface FactoryResetPorts {
  /** Stops everything that could still write the state. */
  stopSaving: () => void
  /** Ends sync and forgets its queue, metadata and baselines. */
  resetSync?: () => Promise<unknown>
}

/** Wipes everything that the application keeps on this device, and loads the page anew. Never throws. */
export async function wipeDevice({ stopSaving, resetSync }: FactoryResetPorts): Promise<void> {
  // Stays set until the page is gone: a save after the wipe would bring the old data back.
  markFactoryReset(true)
  await step('stopSaving', stopSaving)
  let salt: string | null = null
  await step('readSalt', () => {
    salt = localStorage.getItem(storageNames.encryptionSaltKey)
  })
  await step('resetSync', () => resetSync?.())
  await step('privateFiles', clearPrivateFiles)
  await step('serviceWorkers', removeServiceWorkers)
  await step('caches', clearCaches)
  await step('databases', deleteDatabases)
  await step('localStorage', () => localStorage.clear())
  await step('sessionStorage', () => sessionStorage.clear())
  await step('cookies', expireCookies)
  await step('restoreSalt', () => {
    if (salt !== null) localStorage.setItem(storageNames.encryptionSaltKey, salt)
  })
  await step('reload', () => reload())
}

const sessionEndLimitMs = 6000

export interface ConfirmedReset {
  /** Saves everything as a file; answers false when the user cancelled that. */
  saveBackup: () => Promise<boolean>
  /** Signs out everywhere. The wipe deletes the stored session in any case, so it waits only so long. */
  endSession?: () => Promise<unknown>
  reset: () => Promise<unknown>
}

/** The reset that the user has confirmed. Nothing is wiped unless a backup was saved before. */
export async function resetAfterBackup({
  saveBackup,
  endSession,
  reset,
}: ConfirmedReset): Promise<'done' | 'cancelled' | 'failed'> {
  try {
    if (!(await saveBackup())) return 'cancelled'
  } catch (error) {
    reportError({ message: 'Factory reset: the backup could not be saved', error, source })
    return 'failed'
  }
  const limit = pause(sessionEndLimitMs)
  await step('endSession', () => Promise.race([endSession?.(), limit]))
  await reset()
  return 'done'
}
