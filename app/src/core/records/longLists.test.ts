import { openDB } from 'idb'
import { storageFactory } from 'opfs-mock'
import { expect, it, vi } from 'vitest'
import { type RecordKind, recordList } from '@/data/recordKind'
import { recordKinds } from '@/data/records'
import { createStorageService, type StorageService } from '@/data/storageService'
import { writePrivateFile } from '@/shared/services/privateFiles'
import { storageNames } from '@/shared/services/storageNames'
import { connectStorage, getAppState, installAppState } from '../state'
import * as records from '.'

interface Reading {
  id: string
  value: number
  updatedAt?: string
}

const register = (kind: RecordKind) => (recordKinds as Map<string, RecordKind>).set(kind.key, kind)
const readings = recordList<Reading>('readings', { isLong: true })

const open = async () => {
  const service = createStorageService()
  await connectStorage(service)
  return service
}

const values = async (service: { readLongList: (key: string) => Promise<readonly { id: string }[]> }) =>
  ((await service.readLongList(readings.key)) as Reading[]).map(({ id, value }) => [id, value]).sort()

it('finds the records that were saved before their kind became long', async () => {
  register({ ...readings, isLong: false })
  const first = await open()
  records.addRecord(readings, { id: 'old', value: 7 })
  await first.dispose()
  register(readings)
  const service = await open()
  // @ts-expect-error The compiler names whoever would find nothing there.
  expect(() => records.getRecords(readings)).toThrow('loadRecords')
  await records.loadRecords(readings)
  expect(records.getLoaded(readings)).toMatchObject([{ id: 'old', value: 7 }])
  records.removeRecord(readings, 'old')
  expect(await values(service)).toEqual([])
  await service.dispose()
})

it('keeps the newer records of a long list in an import, and adds those that it lacks', async () => {
  const service = await open()
  records.addRecord(readings, { id: 'a', value: 2 })
  const backup = {
    projects: [],
    readings: [
      { id: 'a', value: 1, updatedAt: '2020-01-01T00:00:00.000Z' },
      { id: 'b', value: 3, updatedAt: '2020-01-01T00:00:00.000Z' },
    ],
  }
  const { state } = await service.importBackup(JSON.stringify(backup), await records.loadWholeState())
  installAppState(state)
  expect(await values(service)).toEqual([
    ['a', 2],
    ['b', 3],
  ])
  await service.dispose()
})

it('reads each record once of a list that comes in several parts', async () => {
  const service = await open()
  await records.loadRecords(readings)
  const before = await values(service)
  const many = Array.from({ length: 2001 }, (_, value) => ({ id: `part-${value}`, value }))
  const added = records.inOneStep(() => records.addRecords(readings, many))
  expect(await values(service)).toEqual([...before, ...many.map(({ id, value }) => [id, value])].sort())
  records.takeBack(added)
  expect(await values(service)).toEqual(before)
  await service.dispose()
})

it('takes back what was added to a list that nobody has loaded', async () => {
  const service = await open()
  const before = await values(service)
  const added = records.inOneStep(() => records.addRecord(readings, { id: 'typo', value: 1 }))
  records.takeBack(added)
  expect(await values(service)).toEqual(before)
  await service.dispose()
})

const saveBackup = async (service: StorageService) =>
  writePrivateFile(
    `${storageNames.folders.backups}/rigsheet-backup.json`,
    await service.exportBackup(getAppState()),
  )

it('brings a damaged record of a long list back from a backup, and names it', async () => {
  vi.stubGlobal('navigator', { onLine: true, storage: await storageFactory() })
  for (const level of ['warn', 'error'] as const) vi.spyOn(console, level).mockReturnValue()
  const first = await open()
  records.addRecord(readings, { id: 'torn', value: 8 })
  const before = await values(first)
  await saveBackup(first)
  await first.dispose()
  const database = await openDB(storageNames.databases.main)
  await database.put('records', 'torn', [readings.key, 'torn'])
  database.close()

  const service = await open()
  const hear = vi.fn()
  service.subscribe(hear)
  await records.loadRecords(readings)
  expect(records.getLoaded(readings)).toHaveLength(before.length)
  expect(hear).toHaveBeenCalledWith({ type: 'recovered', recovered: [readings.key], lost: [] })
  await service.dispose()
  const next = await open()
  expect(await values(next)).toEqual(before)
  await next.dispose()
})

it.each([
  ['from memory', true],
  ['from the latest backup, where no page had loaded it', false],
])('writes a long list anew when the browser has emptied the database, %s', async (_, isLoaded) => {
  vi.stubGlobal('navigator', { onLine: true, storage: await storageFactory() })
  vi.spyOn(console, 'warn').mockReturnValue()
  const service = await open()
  records.addRecord(readings, { id: 'c', value: 4 })
  const before = await values(service)
  if (isLoaded) await records.loadRecords(readings)
  else await saveBackup(service)
  await new Promise((resolve) => {
    indexedDB.deleteDatabase(storageNames.databases.main).onsuccess = resolve
  })
  records.addRecord(readings, { id: 'd', value: 5 })
  await vi.waitFor(async () => expect(await values(service)).toEqual([...before, ['d', 5]].sort()))
  await service.dispose()
  const next = await open()
  expect(await values(next)).toEqual([...before, ['d', 5]].sort())
  await records.loadRecords(readings)
  records.removeRecord(readings, 'd')
  await next.dispose()
})
