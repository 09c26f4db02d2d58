import { afterEach, expect, test, vi } from 'vitest'
import { migratePayload } from '@/data/migrate'
import { openMainDatabase, readStoredState } from '@/data/persistence'
import { longLists } from '@/data/records'
import { storageNames } from '@/shared/services/storageNames'
import type { AppState, GearItem, LibraryItem, Project } from '@/types'
import { createStateKeeper, type StorageEvent } from './stateKeeper'
import { createWriteQueue } from './writeQueue'

const main = openMainDatabase(storageNames.databases.main)
const never = new Promise<never>(() => {})

/** A window of the application, reduced to its state. */
interface Window {
  events: StorageEvent[]
  getState: () => AppState
  edit: (change: (state: AppState) => Partial<AppState>) => void
  save: () => Promise<void>
  catchUp: () => void
  /** As when it is closed: nothing runs in it after that call. */
  close: () => void
}

async function openWindow(): Promise<Window> {
  let isGone = false
  const events: StorageEvent[] = []
  const ignore = () => {}
  const keeper = createStateKeeper({
    database: { ...main, open: () => (isGone ? never : main.open()) },
    queue: createWriteQueue(),
    emit(event) {
      events.push(event)
      if (event.type === 'received') state = event.update(state)
    },
    onWritten: ignore,
    onReset: ignore,
    onRewritten: ignore,
  })
  const found = await readStoredState(longLists, main)
  const loaded = migratePayload(found?.state ?? null)
  let state = keeper.start(loaded, { revision: null, ...found, stored: found ? loaded : {} })
  opened.push(keeper)
  return {
    events,
    getState: () => state,
    edit(change: (state: AppState) => Partial<AppState>) {
      state = { ...state, ...change(state) }
      keeper.scheduleAutosave(state)
    },
    save: keeper.settleAll,
    catchUp: keeper.catchUp,
    close() {
      void keeper.flush()
      isGone = true
    },
  }
}

const opened: ReturnType<typeof createStateKeeper>[] = []

const rowIds = Array.from({ length: 20 }, (_, index) => `row ${index}`)
const project: Project = {
  id: 'p',
  name: 'Nordlicht',
  categories: [{ id: 'c', name: 'Camera', items: rowIds.map((id) => ({ id, name: id, quantity: 1 })) }],
  temporaryGear: [],
}

const editRow = (window: Window, id: string, change: Partial<GearItem>) =>
  window.edit(({ projects }) => ({
    projects: projects.map((one) => ({
      ...one,
      categories: one.categories.map((category) => ({
        ...category,
        items: category.items.map((item) => (item.id === id ? { ...item, ...change } : item)),
      })),
    })),
  }))

const rowsOf = (window: Window) => window.getState().projects[0]?.categories[0]?.items ?? []

async function openTwo() {
  const first = await openWindow()
  first.edit(() => ({ projects: [project] }))
  await first.save()
  return [first, await openWindow()] as [Window, Window]
}

afterEach(async () => {
  localStorage.clear()
  for (const { dispose } of opened.splice(0)) void dispose()
})

test('windows that edit at the same moment lose nothing, however they save, close and open', async () => {
  const both = await openTwo()
  const expected = rowIds.map(() => 1)
  const devices: string[] = []
  for (let round = 0; round < 50; round++) {
    for (const [index, window] of both.entries()) {
      const place = (round * 2 + index) % rowIds.length
      expected[place] = round + 2
      editRow(window, rowIds[place] as string, { quantity: round + 2 })
      const id = `device ${round} of ${index}`
      devices.push(id)
      window.edit(({ deviceLibrary }) => ({
        deviceLibrary: {
          ...deviceLibrary,
          items: [...deviceLibrary.items, { id, name: id } as LibraryItem],
          favoriteIds: [...(deviceLibrary.favoriteIds ?? []), id],
        },
      }))
    }
    if (round % 3 === 0) await Promise.all(both.map(({ save }) => save()))
    if (round % 3 === 1) void both[round % 2]?.save()
    if (round % 7 === 0) {
      both[round % 2]?.close()
      both[round % 2] = await openWindow()
    }
  }
  await Promise.all(both.map(({ save }) => save()))
  await vi.waitFor(() => {
    for (const window of both) {
      expect(rowsOf(window).map(({ quantity }) => quantity)).toEqual(expected)
      const { items, favoriteIds } = window.getState().deviceLibrary
      expect(items.map(({ id }) => id).sort()).toEqual([...devices].sort())
      expect(favoriteIds?.toSorted()).toEqual([...devices].sort())
    }
  })
  expect(both[0].getState()).toEqual({ ...both[1].getState(), lastSaved: expect.anything() })
  expect(both.flatMap(({ events }) => events).filter(({ type }) => type === 'replaced')).toEqual([])
})

test('of one value that two windows changed, both keep the same, and only the window that loses says so', async () => {
  const both = await openTwo()
  editRow(both[0], 'row 1', { notes: 'bring two', quantity: 4 })
  editRow(both[1], 'row 1', { notes: 'ask Ida', quantity: 4 })
  await Promise.all(both.map(({ save }) => save()))
  const notes = (window: Window) => rowsOf(window)[1]?.notes
  await vi.waitFor(() => expect(both.map(notes)).toEqual(['bring two', 'bring two']))
  const lost = both.map(({ events }) => events.filter(({ type }) => type === 'replaced').length)
  expect(lost).toEqual([0, 1])
})

test('edits of a closed window come in once, and stay undone when somebody undoes them', async () => {
  const [closed, other] = await openTwo()
  editRow(closed, 'row 3', { quantity: 9 })
  closed.close()
  editRow(other, 'row 4', { quantity: 5 })
  other.catchUp()
  await vi.waitFor(() => expect(rowsOf(other)[3]?.quantity).toBe(9))
  editRow(other, 'row 3', { quantity: 1 })
  await other.save()
  const next = await openWindow()
  expect([3, 4].map((index) => rowsOf(next)[index]?.quantity)).toEqual([1, 5])
})
