import { openDB } from 'idb'
import { afterEach, expect, test, vi } from 'vitest'
import { createStorageService, type StorageService } from '@/data/storageService'
import { closeAllDatabases, storageNames } from '@/shared/services/storageNames'
import type { Project } from '@/types'

const services: StorageService[] = []
const open = () => {
  const service = createStorageService()
  services.push(service)
  return service
}

afterEach(async () => {
  vi.restoreAllMocks()
  await Promise.all(services.splice(0).map((service) => service.dispose()))
  await closeAllDatabases()
  await new Promise((resolve) => {
    indexedDB.deleteDatabase(storageNames.databases.main).onsuccess = resolve
  })
})

type Takes = NonNullable<Project['cameraLogs']>

const take = (id: string, notes = '') => ({ id, notes })
const project = (cameraLogs?: Takes): Project => ({
  id: 'p',
  name: 'Nordlicht',
  categories: [],
  temporaryGear: [],
  ...(cameraLogs && { cameraLogs }),
})
const takesOf = ({ projects }: { projects: Project[] }) => projects[0]?.cameraLogs

test('a new take writes its project and itself, and no other take', async () => {
  const service = open()
  const { state } = await service.loadState()
  const before = Array.from({ length: 200 }, (_, index) => take(`take ${index}`))
  await service.saveNow({ ...state, projects: [project(before)] })
  const put = vi.spyOn(IDBObjectStore.prototype, 'put')
  await service.saveNow({ ...state, projects: [project([...before, take('new')])] })
  const rows = put.mock.calls.map(([value]) => value).filter((value) => 'notes' in value)
  expect(rows).toEqual([take('new')])
  const written = put.mock.calls.map(([value]) => value).find(({ name }) => name === 'Nordlicht')
  expect(written).not.toHaveProperty('cameraLogs')
  expect(takesOf((await open().loadState()).state)).toHaveLength(201)
})

test('takes stand as they were left, however they were edited, moved and removed', async () => {
  const service = open()
  const { state } = await service.loadState()
  const a = take('a')
  const b = take('b')
  const c = take('c')
  const steps: (Takes | undefined)[] = [
    [a, b],
    [b, c, a],
    [{ ...b, notes: 'print' }, a],
    [],
    undefined,
    [c],
    [take('c', 'again'), b],
  ]
  for (const takes of steps) {
    await service.saveNow({ ...state, projects: [project(takes)] })
    const later = open()
    expect(takesOf((await later.loadState()).state)).toEqual(takes)
    await later.dispose()
  }
  await service.saveNow({ ...state, projects: [] })
  const database = await openDB(storageNames.databases.main)
  expect(await database.count('rows')).toBe(0)
  database.close()
})

test('takes within the project, as a window of an older version saves them, lose nothing', async () => {
  const first = open()
  const { state } = await first.loadState()
  await first.saveNow({ ...state, projects: [project([take('a'), take('b')])] })
  await first.dispose()
  const database = await openDB(storageNames.databases.main)
  await database.put('records', project([take('b', 'edited there'), take('c')]), ['projects', 'p'])
  database.close()

  const expected = [take('a'), take('b', 'edited there'), take('c')]
  const service = open()
  const { state: found } = await service.loadState()
  expect(takesOf(found)).toEqual(expected)
  await service.saveNow({ ...found, projects: [project([...(takesOf(found) ?? []), take('d')])] })
  expect(takesOf((await open().loadState()).state)).toEqual([...expected, take('d')])
})
