import { openDB } from 'idb'
import { storageFactory } from 'opfs-mock'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { mainDatabase } from '@/data/persistence/indexedDb'
import { createStorageService } from '@/data/storageService'
import { readPrivateFile, writePrivateFile } from '@/shared/services/privateFiles'
import { storageNames } from '@/shared/services/storageNames'
import { hardDeleteProject } from '.'
import { projectBackupName } from './backupFiles'
import { backupDelayMs, markFactoryReset } from './constants'
import { resetAfterBackup } from './factoryReset'

beforeEach(async () => {
  vi.spyOn(console, 'info').mockImplementation(() => {})
  vi.spyOn(console, 'error').mockImplementation(() => {})
  Object.defineProperty(navigator, 'storage', { configurable: true, value: await storageFactory() })
})

afterEach(() => markFactoryReset(false))

test('the hard delete goes through every step, whichever fails', async () => {
  const mine = `backups/${projectBackupName('a', 1)}`
  const other = `backups/${projectBackupName('a_b', 1)}`
  for (const path of [mine, other]) await writePrivateFile(path, new Blob(['x']))
  const result = await hardDeleteProject('a', {
    outbox: () => Promise.reject(new Error('locked')),
    baseline: async () => 2,
  })
  expect(result).toMatchObject({
    outboxRemoved: 0,
    baselineRemoved: 2,
    opfsFilesRemoved: 1,
    errors: [{ step: 'outbox', message: 'locked' }],
  })
  expect(await readPrivateFile(mine)).toBeNull()
  expect(await readPrivateFile(other)).not.toBeNull()
})

test('a factory reset leaves nothing but the salt, and nothing that still runs writes the state back', async () => {
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'], shouldAdvanceTime: true })
  const replace = vi.spyOn(window.location, 'replace').mockImplementation(() => {})
  const syncReset = vi.fn(async () => Promise.reject(new Error('offline')))
  const service = createStorageService({ syncReset })
  const { state } = await service.loadState()
  await service.saveNow({ ...state, preferences: { theme: 'dark' } })
  await writePrivateFile('images/a.webp', new Blob(['x']))
  localStorage.setItem('other', 'x')
  localStorage.setItem(storageNames.encryptionSaltKey, 'salt')
  service.scheduleAutosave({ ...state, preferences: { theme: 'light' } })

  expect((await service.factoryReset()).state.preferences).toEqual({})
  service.scheduleAutosave(state)
  await expect(service.saveNow(state)).rejects.toThrow()
  window.dispatchEvent(new Event('pagehide'))
  await vi.advanceTimersByTimeAsync(20_000)

  expect(syncReset).toHaveBeenCalledOnce()
  // Simulated devices, whose databases are named "phone: main", may still run from another file of tests.
  const left = (await indexedDB.databases()).filter(({ name }) => !name?.includes(': '))
  expect(left).toEqual([])
  expect(await readPrivateFile('images/a.webp')).toBeNull()
  expect({ ...localStorage }).toEqual({ [storageNames.encryptionSaltKey]: 'salt' })
  expect(String(replace.mock.calls[0]?.[0])).toMatch(/[?&]reset=\d+/)
})

test('a factory reset ends a backup that is under way: the next start would bring everything back from it', async () => {
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'], shouldAdvanceTime: true })
  vi.spyOn(console, 'warn').mockImplementation(() => {})
  vi.spyOn(window.location, 'replace').mockImplementation(() => {})
  const workers: { terminate: () => void }[] = []
  class SlowWorker extends EventTarget {
    terminate = vi.fn()
    postMessage = () => {}
    constructor() {
      super()
      workers.push(this)
    }
  }
  vi.stubGlobal('Worker', SlowWorker)
  const service = createStorageService({})
  const { state } = await service.loadState()
  await service.saveNow({ ...state, preferences: { theme: 'dark' } })
  await vi.advanceTimersByTimeAsync(backupDelayMs)
  await vi.waitFor(() => expect(workers).toHaveLength(1))
  await service.factoryReset()
  expect(workers[0]?.terminate).toHaveBeenCalledOnce()
})

test('a factory reset removes backups whose writer has not let go of them yet', async () => {
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'], shouldAdvanceTime: true })
  vi.spyOn(window.location, 'replace').mockImplementation(() => {})
  const backup = `backups/${storageNames.backupFiles.latest}`
  await writePrivateFile(backup, new Blob(['x']))
  const root = await navigator.storage.getDirectory()
  vi.spyOn(navigator.storage, 'getDirectory').mockResolvedValue(root)
  const held = new DOMException('The file is being written', 'NoModificationAllowedError')
  vi.spyOn(root, 'removeEntry').mockRejectedValueOnce(held)
  await createStorageService({}).factoryReset()
  expect(await readPrivateFile(backup)).toBeNull()
})

test('a save that finds the database emptied by a factory reset does not write everything anew', async () => {
  const service = createStorageService({})
  const { state } = await service.loadState()
  await service.saveNow({ ...state, preferences: { theme: 'dark' } })
  const { open } = mainDatabase
  vi.spyOn(mainDatabase, 'open').mockImplementationOnce(async () => {
    const database = await open()
    await database.clear('state')
    markFactoryReset(true) // as once another window has said that it wipes the device
    return database
  })
  await service.saveNow({ ...state, preferences: { theme: 'light' } })
  expect(await (await open()).getAllKeys('state')).toEqual([])
  await service.dispose()
})

test('a factory reset empties a database that the browser does not delete', async () => {
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'], shouldAdvanceTime: true })
  vi.spyOn(window.location, 'replace').mockImplementation(() => {})
  const held = await openDB('held', 1, { upgrade: (database) => void database.createObjectStore('notes') })
  await held.put('notes', 'private', 'a')
  const reset = createStorageService({}).factoryReset()
  await vi.advanceTimersByTimeAsync(20_000)
  await reset
  expect(await held.getAll('notes')).toEqual([])
  held.close()
})

test.each([
  ['done', async () => true],
  ['cancelled', async () => false],
  ['failed', () => Promise.reject(new Error('No room'))],
])(
  'a confirmed reset is %s as its backup is, and waits for the sign-out only so long',
  async (result, saveBackup) => {
    vi.useFakeTimers()
    const reset = vi.fn(async () => {})
    const running = resetAfterBackup({ saveBackup, endSession: () => new Promise(() => {}), reset })
    await vi.advanceTimersByTimeAsync(6000)
    expect(await running).toBe(result)
    expect(reset).toHaveBeenCalledTimes(result === 'done' ? 1 : 0)
  },
)
