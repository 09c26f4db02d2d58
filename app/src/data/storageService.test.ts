import { openDB } from 'idb'
import { afterEach, expect, test, vi } from 'vitest'
import { closeAllDatabases, storageNames } from '@/shared/services/storageNames'
import type { AppState, Project } from '@/types'
import { createEmptyState } from './createEmptyState'
import { createStorageService, type StorageEvent, type StorageService } from './storageService'

const services: StorageService[] = []
function open(): StorageService {
  const service = createStorageService()
  services.push(service)
  return service
}

const project = (id: string, name = id): Project => ({ id, name, categories: [], temporaryGear: [] })
const withProjects = (...projects: Project[]): AppState => ({ ...createEmptyState(), projects })
const names = (state: AppState) => state.projects.map(({ name }) => name)

async function writeMain(version: number, entries: Record<string, unknown>) {
  const database = await openDB(storageNames.databases.main, version, {
    upgrade: (upgraded) => {
      upgraded.createObjectStore('state')
    },
  })
  for (const [key, value] of Object.entries(entries)) await database.put('state', value, key)
  database.close()
}

afterEach(async () => {
  await Promise.all(services.splice(0).map((service) => service.dispose()))
  await closeAllDatabases()
  await new Promise((resolve) => {
    indexedDB.deleteDatabase(storageNames.databases.main).onsuccess = resolve
  })
})

test('a later start finds what was saved, in its order and with fields it does not know', async () => {
  const first = open()
  expect((await first.loadState()).source).toBeNull()
  const future = { ...withProjects(project('b'), project('a')), tomorrow: [{ id: 'x', any: 1 }, 'loose'] }
  await first.saveNow(future)
  await first.saveNow({ ...future, projects: [project('a', 'renamed'), ...future.projects.slice(0, 1)] })

  const { state, source } = await open().loadState()
  expect(source).toBe('device')
  expect(names(state)).toEqual(['renamed', 'b'])
  expect(state.tomorrow).toEqual(future.tomorrow)
})

test.each([
  ['one record', 1, { primary: { ...withProjects(project('a')), lastSaved: '2024-05-01T10:00:00.000Z' } }],
  ['one record per key', 7, { __layout: 'chunks', projects: [project('a')], preferences: { theme: 'dark' } }],
])('data of the older layout with %s is read and written anew', async (_name, version, entries) => {
  await writeMain(version, entries)
  const service = open()
  const { state } = await service.loadState()
  expect(names(state)).toEqual(['a'])
  await service.saveNow({ ...state, projects: [project('a', 'edited')] })
  expect(names((await open().loadState()).state)).toEqual(['edited'])
})

test('a collection that cannot be read is told, and outlives what is entered afterwards', async () => {
  vi.spyOn(console, 'error').mockReturnValue()
  const first = open()
  const { state } = await first.loadState()
  await first.saveNow({ ...state, projects: 'torn' as unknown as Project[] })
  const second = open()
  const loaded = await second.loadState()
  expect(loaded.warnings).toEqual(['partsUnreadable'])
  await second.saveNow({ ...loaded.state, projects: [project('new')] })
  const last = await open().loadState()
  expect(last.warnings).toEqual([])
  expect([names(last.state), last.state._invalid_projects]).toEqual([['new'], 'torn'])
})

test('damage is repaired on load, once', async () => {
  vi.spyOn(console, 'info').mockReturnValue()
  const first = open()
  const { state } = await first.loadState()
  const rows = ['a', 'b'].map((name) => ({ id: 'same', name, quantity: 1 }))
  const damaged = { ...project('p'), categories: [{ id: 'c', name: 'Camera', items: rows }] }
  await first.saveNow({ ...state, projects: [damaged] })
  const idsAfterLoad = async () => {
    const service = open()
    const { projects } = (await service.loadState()).state
    await service.dispose()
    return projects[0]?.categories[0]?.items.map(({ id }) => id)
  }
  const ids = await idsAfterLoad()
  expect(new Set(ids).size).toBe(2)
  expect(await idsAfterLoad()).toEqual(ids)
})

test('a list whose entries got their ids on load keeps what is edited in it afterwards', async () => {
  const first = open()
  const { state } = await first.loadState()
  const templates = [{ name: 'a' }, { name: 'b' }] as AppState['templates']
  await first.saveNow({ ...state, templates })
  const second = open()
  const loaded = (await second.loadState()).state
  await second.saveNow({ ...loaded, templates: loaded.templates.with(1, { id: 'b', name: 'edited' }) })
  expect((await open().loadState()).state.templates.map(({ name }) => name)).toEqual(['a', 'edited'])
})

test('nothing is written before the saved state has been read', async () => {
  const first = open()
  await first.loadState()
  await first.saveNow(withProjects(project('a')))
  vi.spyOn(console, 'warn').mockImplementation(() => {})
  await expect(open().saveNow(createEmptyState())).rejects.toThrow()
  expect(names((await open().loadState()).state)).toEqual(['a'])
})

test('a full disk leaves the old data whole and the edit waiting, until there is room', async () => {
  const service = open()
  await service.loadState()
  await service.saveNow(withProjects(project('a'), project('b')))
  vi.spyOn(console, 'error').mockImplementation(() => {})
  const put = vi.spyOn(IDBObjectStore.prototype, 'put').mockImplementation(() => {
    throw new DOMException('No room', 'QuotaExceededError')
  })
  const edited = withProjects(project('a', 'edited'), project('b', 'edited'))
  await expect(service.saveNow(edited)).rejects.toThrow('No room')
  expect(service.getStatus()).toMatchObject({ isPending: true, failure: 'full' })
  put.mockRestore()
  expect(names((await open().loadState()).state)).toEqual(['a', 'b'])

  await service.saveNow(edited)
  expect(service.getStatus()).toMatchObject({ isPending: false, failure: null })
  expect(names((await open().loadState()).state)).toEqual(['edited', 'edited'])
})

test('two tabs keep both of their edits; of one value both keep the same, and the tab that loses hears of it', async () => {
  const one = open()
  const two = open()
  let mine = (await one.loadState()).state
  let theirs = (await two.loadState()).state
  const events: StorageEvent[] = []
  one.subscribe((event) => {
    events.push(event)
    if (event.type === 'received') mine = event.update(mine)
  })
  two.subscribe((event) => {
    if (event.type === 'received') theirs = event.update(theirs)
  })
  mine = { ...mine, projects: [project('a')] }
  theirs = { ...theirs, projects: [project('b')] }
  await Promise.all([one.saveNow(mine), two.saveNow(theirs)])
  await vi.waitFor(() => {
    expect(names(mine).sort()).toEqual(['a', 'b'])
    expect(names(theirs).sort()).toEqual(['a', 'b'])
  })

  two.scheduleAutosave({ ...theirs, projects: theirs.projects.map((it) => ({ ...it, name: 'second' })) })
  await one.saveNow({ ...mine, projects: mine.projects.map((it) => ({ ...it, name: 'first' })) })
  await vi.waitFor(() => expect(names(mine)).toEqual(['second', 'second']), { timeout: 3000 })
  expect(events.find(({ type }) => type === 'replaced')).toMatchObject({
    records: [{ key: 'projects' }, { key: 'projects' }],
  })
  expect(names((await open().loadState()).state)).toEqual(['second', 'second'])
})

test('a record that no database takes is named, and keeps nothing else from being saved', async () => {
  const service = open()
  const { state } = await service.loadState()
  await service.saveNow({ ...state, projects: [project('good'), project('bad')] })
  const circle: Record<string, unknown> = { run() {} }
  circle.self = circle
  const bad = { ...project('bad'), notes: circle } as unknown as Project
  await service.saveNow({ ...state, projects: [project('good', 'edited'), bad] })
  expect(service.getStatus()).toMatchObject({ isPending: false, failure: null, refused: ['bad'] })
  expect(names((await open().loadState()).state)).toEqual(['edited', 'bad'])
  await service.saveNow({ ...state, projects: [project('good', 'edited'), project('bad', 'mended')] })
  expect(service.getStatus().refused).toEqual([])
  expect(names((await open().loadState()).state)).toEqual(['edited', 'mended'])
})

test('a list comes back from its records where its order is damaged, and each record under its own id', async () => {
  vi.spyOn(console, 'error').mockReturnValue()
  const first = open()
  const { state } = await first.loadState()
  await first.saveNow({ ...state, projects: [project('a'), project('b'), project('c')] })
  await first.dispose()
  const database = await openDB(storageNames.databases.main)
  await database.put('state', null, 'projects')
  await database.put('records', { name: 'without id' }, ['projects', 'b'])
  await database.put('records', 'torn', ['projects', 'c'])
  database.close()
  const loaded = await open().loadState()
  expect(loaded.warnings).toEqual(['partsUnreadable'])
  expect(loaded.state.projects.map(({ id, name }) => [id, name])).toEqual([
    ['a', 'a'],
    ['b', 'without id'],
  ])
})

test('a backup with damaged entries brings in all others', async () => {
  vi.spyOn(console, 'warn').mockReturnValue()
  const service = open()
  const { state } = await service.loadState()
  const deep = `${'{"a":'.repeat(5000)}1${'}'.repeat(5000)}`
  const backup = `{"version":1,"projects":[null,{"id":"deep","notes":${deep}},{"id":"good","name":"good"}]}`
  const result = await service.importBackup(backup, state)
  expect(names(result.state)).toEqual(['good'])
  expect(result.warnings).toContain('recordsNotTaken')
})
