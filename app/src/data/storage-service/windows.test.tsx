import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { applyChanges, type Changes } from '@/data/changes'
import { migratePayload } from '@/data/migrate'
import { type MainDatabase, openMainDatabase, readPrimaryState } from '@/data/persistence'
import { type RecordKind, recordList } from '@/data/recordKind'
import { getLongLists, recordKinds } from '@/data/records'
import type { Contact } from '@/data/records/contacts'
import { generateId } from '@/shared/utils/generateId'
import type { AppState, GearItem, LibraryItem, Project } from '@/types'
import { createStateKeeper } from './stateKeeper'
import type { StorageEvent } from './storageEvent'
import { createWriteQueue } from './writeQueue'

let main: MainDatabase
beforeEach(() => {
  main = openMainDatabase(generateId())
})
const never = new Promise<never>(() => {})

/** A window of the application, reduced to its state. */
interface Window {
  events: StorageEvent[]
  getState: () => AppState
  edit: (change: (state: AppState) => Partial<AppState>) => void
  /** Names what it changes, as screens and sync do. */
  commit: (changes: Changes) => void
  save: () => Promise<void>
  readLongList: (key: string) => Promise<readonly unknown[]>
  catchUp: () => void
  /** As when it is closed: nothing runs in it after that call. */
  close: () => void
}

async function openWindow(): Promise<Window> {
  let isGone = false
  const events: StorageEvent[] = []
  const { open } = main
  const ignore = () => {}
  const keeper = createStateKeeper({
    database: { ...main, open: () => (isGone ? never : open()) },
    queue: createWriteQueue(),
    emit(event) {
      events.push(event)
      if (event.type === 'received') state = event.update(state)
    },
    onWritten: ignore,
    onReset: ignore,
    onRewritten: ignore,
  })
  const found = await readPrimaryState(getLongLists(), main)
  const loaded = migratePayload(found?.state ?? null)
  let state = loaded
  keeper.start(loaded, { revision: null, ...found, stored: found ? loaded : {} })
  await keeper.takeLeft()
  opened.push(keeper)
  return {
    events,
    getState: () => state,
    edit(change: (state: AppState) => Partial<AppState>) {
      state = { ...state, ...change(state) }
      keeper.scheduleAutosave(state)
    },
    commit(changes) {
      state = applyChanges({ state, longLists: {} }, changes).state
      keeper.scheduleAutosave(state, changes)
    },
    save: keeper.settleAll,
    readLongList: async (key) => (await keeper.readLongList(key)).records,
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
  for (const { dispose } of opened.splice(0)) void dispose()
  localStorage.clear() // also of what they leave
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
      window.edit(({ projects }) => ({
        projects: projects.map((one) => ({ ...one, cameraLogs: [...(one.cameraLogs ?? []), { id }] })),
      }))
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
      const takes = window.getState().projects[0]?.cameraLogs ?? []
      expect(takes.map(({ id }) => id).sort()).toEqual([...devices].sort())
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
  editRow(both[0], 'row 1', { name: 'Rods, long', notes: 'bring two', quantity: 4 })
  editRow(both[1], 'row 1', { name: 'Rods', notes: 'ask Ida', quantity: 4 })
  await Promise.all(both.map(({ save }) => save()))
  // Of a longer text nothing goes.
  const merged = { name: 'Rods, long', notes: 'bring two\nask Ida' }
  await vi.waitFor(() => {
    for (const window of both) expect(rowsOf(window)[1]).toMatchObject(merged)
  })
  const lost = both.map(({ events }) => events.filter(({ type }) => type === 'replaced').length)
  expect(lost).toEqual([0, 1])
})

test('two windows remember what was typed in both, and nobody hears of a collision', async () => {
  const both = await openTwo()
  const remember = (window: Window, ...names: string[]) =>
    window.edit(({ history }) => ({
      history: {
        ...history,
        items: [
          ...names.map((name) => ({ id: name, name, category: window === both[0] ? 'Grip' : 'Power' })),
          ...(history.items ?? []),
        ] as typeof history.items,
      },
    }))
  remember(both[0], 'tape', 'clamp')
  remember(both[1], 'tape', 'cable')
  await Promise.all(both.map(({ save }) => save()))
  const names = (window: Window) =>
    window
      .getState()
      .history.items?.map(({ id }) => id)
      .sort()
  await vi.waitFor(() => expect(both.map(names)).toEqual(Array(2).fill(['cable', 'clamp', 'tape'])))
  expect(both.flatMap(({ events }) => events).filter(({ type }) => type === 'replaced')).toEqual([])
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

test('what is edited while an older edit is being saved stands when the window closes at once', async () => {
  const [closed, other] = await openTwo()
  const edit = (window: Window, id: string, quantity: number, lastEdited: string) => {
    editRow(window, id, { quantity })
    window.edit(({ projects }) => ({ projects: projects.map((one) => ({ ...one, lastEdited })) }))
  }
  edit(closed, 'row 3', 7, '2026-01-01')
  closed.edit(() => ({ contacts: [{ id: 'ida', name: 'Ida' }] }))
  const saving = closed.save()
  await Promise.resolve() // it has begun
  edit(closed, 'row 3', 9, '2026-01-02')
  closed.edit(() => ({ contacts: [] }))
  closed.close()
  await saving
  edit(other, 'row 4', 5, '2026-01-03')
  await other.save()
  const next = await openWindow()
  expect([3, 4].map((index) => rowsOf(next)[index]?.quantity)).toEqual([9, 5])
  expect(next.getState().contacts).toEqual([])
})

test('two windows that both take over the edits of a closed one keep what is edited afterwards', async () => {
  const [closed] = await openTwo()
  editRow(closed, 'row 3', { notes: 'typed' })
  closed.close()
  const both = [await openWindow(), await openWindow()]
  expect(both.map((window) => rowsOf(window)[3]?.notes)).toEqual(['typed', 'typed'])
  editRow(both[1] as Window, 'row 3', { notes: 'later' })
  await Promise.all(both.map(({ save }) => save()))
  await vi.waitFor(() => expect(both.map((window) => rowsOf(window)[3]?.notes)).toEqual(['later', 'later']))
  expect(both.flatMap(({ events }) => events).filter(({ type }) => type === 'replaced')).toEqual([])
})

test('an import that was not saved when its window closed is there, however large', async () => {
  const first = await openWindow()
  const contacts = Array.from({ length: 300 }, (_, index) => ({ id: `c${index}`, name: `Contact ${index}` }))
  first.edit(() => ({ contacts }))
  first.close()
  expect((await openWindow()).getState().contacts).toEqual(contacts)
})

/** What sync commits when it takes in a row: the record, and the version of the server on which it rests. */
const received = (rev: number, before: Contact | undefined, after: Contact): Changes => [
  { key: 'contacts', id: after.id, before, after },
  { key: 'commonVersions', id: 'contacts::ida', after: { id: 'contacts::ida', rev, hash: `hash ${rev}` } },
]

test.each([
  [0, 1],
  [1, 0],
])('the content of a newer version never stands under an older one %#', async (...order) => {
  const both = await openTwo()
  const ida = { id: 'ida', name: 'Ida' }
  both[0].commit([{ key: 'contacts', id: 'ida', after: ida }])
  await both[0].save()
  await vi.waitFor(() => expect(both[1].getState().contacts).toEqual([ida]))
  both[0].commit(received(5, ida, { ...ida, name: 'Zoe, of version 5' }))
  both[1].commit(received(6, ida, { ...ida, name: 'Ada, of version 6' }))
  both[1].commit([
    {
      key: 'contacts',
      id: 'ida',
      before: both[1].getState().contacts[0],
      after: { ...ida, name: 'Ada, of version 6', phone: '123' },
    },
  ])
  for (const index of order) both[index]?.close()
  const next = await openWindow()
  expect(next.getState().contacts).toEqual([{ id: 'ida', name: 'Ada, of version 6', phone: '123' }])
  expect(await next.readLongList('commonVersions')).toMatchObject([{ rev: 6, hash: 'hash 6' }])
})

interface Bill {
  id: string
  amount: number
  isPosted?: boolean
  notes?: string
}

test.each([
  ['saves', 0, 1],
  ['saves', 1, 0],
  ['closes', 0, 1],
  ['closes', 1, 0],
])('a closed record of a long list stands, whichever window %s first %#', async (way, ...order) => {
  const bills = recordList<Bill>('bills', {
    isLong: true,
    isLocked: ({ isPosted }, field) => !!isPosted && field !== 'notes',
  })
  ;(recordKinds as Map<string, RecordKind>).set(bills.key, bills)
  const both = await openTwo()
  const draft: Bill = { id: 'a', amount: 5 }
  both[0].commit([{ key: bills.key, id: 'a', after: draft }])
  await both[0].save()
  both[0].commit([{ key: bills.key, id: 'a', before: draft, after: { ...draft, isPosted: true } }])
  both[1].commit([{ key: bills.key, id: 'a', before: draft, after: { ...draft, amount: 7, notes: 'x' } }])
  for (const index of order) {
    if (way === 'saves') await both[index]?.save()
    else both[index]?.close()
  }
  const next = await openWindow()
  expect(await next.readLongList(bills.key)).toEqual([{ id: 'a', amount: 5, isPosted: true, notes: 'x' }])
})
