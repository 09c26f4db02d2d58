/*
 * Runs connectSync against an in-memory server, with simulated laptops as the other devices, and
 * checks what reaches the records, the rows and the sync status. The tests share one session, one
 * server and one list of uploads, and they build on each other: the contact eva, added by the
 * upload test, is edited again further down. So they must run in this order. A test that needs
 * other behaviour stops or replaces the session and passes its own upload, watch or server to
 * connect. Results mostly arrive in the background, which is why most checks poll.
 */
import { afterAll, expect, it, vi } from 'vitest'
import { mergeContacts } from '@/core/contacts'
import { addressOfFile } from '@/core/documents/addressOfFile'
import {
  addRecord,
  getRecord,
  receivedRecords,
  removeRecord,
  updateRecord,
  whenDownloaded,
} from '@/core/records'
import { type Contact, contacts } from '@/data/records/contacts'
import { deletedHere } from '@/data/records/syncMarks'
import { getAppSetting, putAppSetting } from '@/data/storage'
import { SYNC_STATUS, syncEngine, syncEngineState } from '@/data/sync'
import { openBaselineDatabase } from '@/data/sync/conflicts/baselineStorage'
import { foreignData } from '@/data/sync/foreignData'
import { expectSync } from '@/data/sync/listeners/initialLoads'
import { enqueueStorageUpload } from '@/data/sync/side-effects/queue'
import { readPendingUpload } from '@/data/sync/side-effects/readPendingUpload'
import type { SyncSession } from '@/data/sync/startSync'
import { syncDb } from '@/data/sync/syncDb'
import { createSyncNotes } from '@/data/sync/syncNotes'
import { InMemorySyncServer } from '@/data/sync/testing/InMemorySyncServer'
import { plainVault } from '@/data/sync/testing/SharedVault'
import { SimulatedDevice } from '@/data/sync/testing/SimulatedDevice'
import { eventBus } from '@/shared/services/eventBus'
import { setSetting } from '@/shared/services/settings'
import { loadAppState } from './boot/loadAppState'
import { connectSync } from './connectSync'

let session: SyncSession | undefined
const server = new InMemorySyncServer()
const uploads: string[] = []
afterAll(() => session?.stop())

/**
 * Signs in the same account unless told otherwise. The given fields are spread last, so a test can
 * replace any default, the server included.
 */
const connect = (account: Partial<Parameters<typeof connectSync>[0]> = {}) =>
  connectSync({
    uid: 'me',
    name: 'me@example.org',
    signOut: () => {},
    upload: async (file, { path }) => {
      uploads.push(`${path}: ${await file.text()}`)
      return `https://files.example/${path}`
    },
    deviceId: 'page',
    server,
    mayLeaveDevice: () => true,
    vault: plainVault,
    watch: () => () => {},
    ...account,
  })

it('keeps the records of the page and those of another device in step, and says when they are', async () => {
  vi.stubGlobal('BroadcastChannel', undefined) // the laptop is no tab of this browser
  await loadAppState(Promise.resolve())
  addRecord(contacts, { id: 'ida', name: 'Ida' })
  // Gets the listener that sync hands to watch. Calling it plays the part of news from the server,
  // so the test decides when the page looks for the laptop's changes.
  let tellNews = (_mayBeAnother?: boolean) => {}
  session = connect({
    watch(onNews) {
      tellNews = onNews
      return () => {}
    },
  })
  // Checked without waiting: the status has to say syncing as soon as connectSync returns, before
  // anything was fetched.
  expect(syncEngine.getStatus()).toBe(SYNC_STATUS.SYNCING)
  expect(syncEngineState.pendingInitialLoads).toContain('projects')
  await expect.poll(() => server.rows.get('contacts::ida')?.data).toMatchObject({ name: 'Ida' })
  await expect.poll(syncEngine.getStatus).toBe(SYNC_STATUS.SYNCED)
  expect(syncEngineState.pendingInitialLoads.size).toBe(0)

  const laptop = new SimulatedDevice('laptop', { server, now: Date.now, beforeStep: () => false })
  await laptop.start()
  await laptop.synchronize()
  const ida = laptop.memory.state.contacts[0]
  if (!ida) throw new Error('Ida is missing')
  laptop.edit([{ key: 'contacts', id: 'ida', before: ida, after: { ...ida, notes: 'from the laptop' } }])
  await laptop.synchronize()
  tellNews()
  await expect.poll(() => getRecord(contacts, 'ida')?.notes).toBe('from the laptop')

  // The copy is taken before the phone number is sent, so calling goBack leaves a server that has
  // lost it. The page believes the number was sent, and only the news with the flag set makes it
  // compare again and send it once more.
  const goBack = server.copy()
  updateRecord(contacts, 'ida', { phone: '0171' })
  await syncEngine.flushNow()
  goBack()
  tellNews(true)
  await expect.poll(() => server.rows.get('contacts::ida')?.data).toMatchObject({ phone: '0171' })

  // Nobody has opened a screen with folders yet.
  const folders = [{ id: 'f1', name: 'Werbung', color: '#123456', createdAt: '' }]
  await laptop.editSetting('projectFolders', () => folders)
  await laptop.synchronize()
  tellNews()
  await expect.poll(() => getAppSetting('projectFolders')).toEqual(folders)
  // An emptied setting travels as a value with an empty list. It must reach the row as that, not
  // be taken for a missing setting.
  await putAppSetting('projectFolders', [])
  await expect.poll(() => server.rows.get('projectFolders::global')?.data).toEqual({ folders: [] })

  // A fetch that finds no network rejects with a TypeError, so this has to end in the status
  // offline and not in an error.
  const fetchRows = vi.spyOn(server, 'fetchRows').mockRejectedValue(new TypeError('Failed to fetch'))
  updateRecord(contacts, 'ida', { company: 'Nordlicht' })
  await expect.poll(syncEngine.getStatus).toBe(SYNC_STATUS.OFFLINE)
  fetchRows.mockRestore()
  const versionsOfIda = async () => {
    // Covers every version of this one contact. In IndexedDB an array that is a prefix of another
    // sorts before it, and an array as third part sorts after any number, date or string there. So
    // ['contacts', 'ida', 5] lies inside the range, while the keys of another id lie outside.
    const versions = IDBKeyRange.bound(['contacts', 'ida'], ['contacts', 'ida', []])
    return (await openBaselineDatabase().open()).count('baselines', versions)
  }
  expect(await versionsOfIda()).toBeGreaterThan(0)
  removeRecord(contacts, 'ida')
  await syncEngine.flushNow()
  // Once the removal was sent, no old versions of the contact are kept here, while the server
  // keeps its row with a mark of deletion for the other devices.
  await expect.poll(versionsOfIda).toBe(0)
  expect(server.rows.get('contacts::ida')).toMatchObject({ deleted: true })
  expect(syncEngine.getStatus()).toBe(SYNC_STATUS.SYNCED)
})

// Plays the same clash from both sides. In the pair merged-here this page merges and the laptop
// edits the contact that goes; in the pair merged-there the roles are swapped. Either way the
// survivor must end up with the edit.
it('keeps what one device writes into a contact while another one merges it', async () => {
  const laptop = new SimulatedDevice('merging laptop', { server, now: Date.now, beforeStep: () => false })
  const known = { name: 'Bo Lind', phones: ['0171 1'], rate: 450 }
  // Edits on the laptop as its user would, starting from what its memory holds. The given fields
  // come last and win over the earlier ones.
  const changeThere = (id: string, fields: Partial<Contact>) => {
    const before = laptop.memory.state.contacts.find((contact) => contact.id === id)
    laptop.edit([{ key: 'contacts', id, before, after: { ...before, id, name: 'Bo Lind', ...fields } }])
  }
  for (const stays of ['merged-here', 'merged-there']) {
    const goes = `${stays}-too`
    addRecord(contacts, { id: stays, ...known, notes: 'Vegan' })
    addRecord(contacts, { id: goes, ...known, notes: 'By day' })
  }
  await syncEngine.flushNow()
  await laptop.start()
  await laptop.synchronize()

  // The edit replaces the phone number, adds a line to the notes and raises the rate from 450 to
  // 500. Passed on to the survivor, the notes 'Vegan' and 'By day' plus the new line give three
  // lines, and '0171 2' takes the place of '0171 1' instead of joining it.
  const edit = { phones: ['0171 2'], notes: 'By day\nNeeds a hotel', rate: 500 }
  await mergeContacts({
    ops: [{ survivorId: 'merged-here', sourceIds: ['merged-here-too'] }],
    idMap: new Map(),
  })
  changeThere('merged-here-too', edit)
  changeThere('merged-there-too', { merged: true, mergedInto: 'merged-there' })
  changeThere('merged-there', { notes: 'Vegan\nBy day' })
  updateRecord(contacts, 'merged-there-too', edit)
  // The laptop sends first. The page then meets the laptop's rows during its own flush, with both
  // sides having changed the same version.
  await laptop.synchronize()
  await syncEngine.flushNow()
  for (const id of ['merged-here', 'merged-there'])
    await expect
      .poll(() => getRecord(contacts, id))
      .toMatchObject({ phones: ['0171 2'], notes: 'Vegan\nBy day\nNeeds a hotel', rate: 500 })

  // Elsewhere a later edit was passed on already, and its number corrected.
  await syncEngine.flushNow()
  await laptop.synchronize()
  // One second ahead, so that the survivor's correction counts as later than the edit of the
  // merged contact. The older edit with '0171 3' must then not overwrite '0171 2'.
  const later = new Date(Date.now() + 1000).toISOString()
  changeThere('merged-here-too', { phones: ['0171 3'], notes: 'By night' })
  changeThere('merged-here', { phones: ['0171 2'], notes: 'Vegan\nBy night', updated_at: later })
  await laptop.synchronize()
  await syncEngine.flushNow()
  // Gives work that was started by the flush one more turn. A poll would be content with the first
  // match and could miss a late edit that overwrites it.
  await new Promise((resolve) => setTimeout(resolve))
  expect(getRecord(contacts, 'merged-here')).toMatchObject({ phones: ['0171 2'], notes: 'Vegan\nBy night' })
})

it('uploads a file that was added before there was a network, and gives its record the address', async () => {
  // The content of each file is its own path, so an entry in uploads shows both where the file
  // went and that its bytes were the right ones.
  const upload = (path: string) => enqueueStorageUpload({ blob: new Blob([path]), bucket: 'receipts', path })
  const { blobKey, clientToken, reference } = await upload('me/beach.webp')
  expect(await (await readPendingUpload(blobKey))?.text()).toBe('me/beach.webp')
  // The file is sent before any record refers to it. The record that follows still carries the
  // reference, and has to get the address afterwards.
  await expect.poll(() => uploads).toEqual(['me/beach.webp: me/beach.webp'])

  const photo = { id: 'photo', url: reference, pendingBlobKey: blobKey, pendingClientToken: clientToken }
  const eva = { id: 'eva', name: 'Eva', photos: [photo] }
  addRecord(contacts, eva)
  // A second file sets the queue going again, and with it the first one, whose address could not
  // be placed while eva did not exist.
  await upload('me/second.webp')
  const address = 'https://files.example/me/beach.webp'
  await expect
    .poll(() => getRecord(contacts, 'eva'))
    .toMatchObject({ photos: [{ id: 'photo', url: address }] })
  // Covers the reference as well as the fields pendingBlobKey and pendingClientToken: none of them
  // may stay behind once the address is known.
  expect(JSON.stringify(getRecord(contacts, 'eva'))).not.toContain('pending')
  // The local copy of the file goes only after its record has the address.
  await expect.poll(() => readPendingUpload(blobKey)).toBeNull()
  await expect.poll(() => uploads).toHaveLength(2)
})

it('is not green while a file waits for room on the server', async () => {
  await session?.stop()
  let isFull = true
  session = connect({
    async upload() {
      // 507 is the HTTP status for insufficient storage. It is a state that can pass, so the file
      // stays in the queue and the status turns to error with the kind 'full'.
      if (isFull) throw Object.assign(new Error('This server has no room left.'), { status: 507 })
      return 'https://files.example/plan.pdf'
    },
  })
  // Waits for green first, so that the error below can come only from the file.
  await expect.poll(syncEngine.getStatus).toBe(SYNC_STATUS.SYNCED)
  await enqueueStorageUpload({ blob: new Blob(['plan']), bucket: 'project-documents', path: 'me/plan.pdf' })
  await expect.poll(syncEngine.getStatus).toBe(SYNC_STATUS.ERROR)
  expect(syncEngineState.lastSyncError?.kind).toBe('full')

  isFull = false
  // Nothing new was queued. The event just makes the queue try again, now that there is room.
  eventBus.publish('sync:side-effects-queued')
  await expect.poll(syncEngine.getStatus).toBe(SYNC_STATUS.SYNCED)
})

it('names a file that the server refuses, and leads to it, until its record is gone', async () => {
  await session?.stop()
  session = connect({
    async upload() {
      // 413 is the HTTP status for content that is too large. Trying again would not help, so the
      // file is listed as refused.
      throw Object.assign(new Error('This file is too large.'), { status: 413 })
    },
  })
  const { reference } = await enqueueStorageUpload({
    blob: new Blob(['face']),
    bucket: 'faces',
    path: 'me/a',
  })
  addRecord(contacts, { id: 'kim', name: 'Kim', photoUrl: reference })
  await expect.poll(() => syncEngineState.refusedFiles).toEqual([reference])
  expect(await addressOfFile(reference)).toBe('/contacts?focus=contact:kim')
  // The list of refused files leaves out those that no record refers to any more, so removing Kim
  // is enough to clear it.
  removeRecord(contacts, 'kim')
  await expect.poll(() => syncEngineState.refusedFiles).toEqual([])
})

it('sends what is typed while it starts', async () => {
  // Sends all earlier edits first, so the note that arrives on the server can only be the one
  // typed during the start.
  await syncEngine.flushNow()
  await session?.stop()
  // Taken before the spy is set, as the replacement calls it and would otherwise call itself.
  const { readAll } = receivedRecords
  // The start has looked at every contact by the time that it reads this list.
  const reading = vi.spyOn(receivedRecords, 'readAll').mockImplementation((key) => {
    if (key === deletedHere.key) updateRecord(contacts, 'eva', { notes: 'typed in the first second' })
    return readAll(key)
  })
  session = connect()
  const rowOfEva = () => server.rows.get('contacts::eva')?.data
  await expect.poll(rowOfEva).toMatchObject({ notes: 'typed in the first second' })
  reading.mockRestore()
})

it.each([
  ['another tab takes over', () => createSyncNotes(syncDb).write('turn', 'another tab')],
  ['it is stopped', async () => void session?.stop()],
])('does not say that all was sent where %s on the way', async (event, cutOff) => {
  await session?.stop()
  session = connect()
  await expect.poll(syncEngine.getStatus).toBe(SYNC_STATUS.SYNCED)
  const completed = vi.fn()
  const stopHearing = eventBus.subscribe('SYNC.COMPLETED', completed)
  // Cuts sync off in the middle of an exchange and then answers with no rows, which looks like
  // success. The flush must reject all the same, and no completion may be announced.
  vi.spyOn(server, 'fetchRows').mockImplementationOnce(async () => {
    await cutOff()
    return []
  })
  updateRecord(contacts, 'eva', { notes: `typed before ${event}` })
  await expect(syncEngine.flushNow()).rejects.toThrow()
  expect(completed).not.toHaveBeenCalled()
  stopHearing()
})

it('ends whole what it was told to stop while it started', async () => {
  await syncEngine.flushNow()
  await session?.stop()
  const steps: string[] = []
  // The stop below comes while the start is still under way. Whatever watch had begun by then must
  // also be ended, or it would go on listening for an account that has left.
  session = connect({
    watch() {
      steps.push('begun')
      return () => void steps.push('ended')
    },
  })
  await session.stop()
  expect(steps).toEqual(['begun', 'ended'])
})

it('knows that it lacks records until one exchange was whole', async () => {
  await session?.stop()
  let refuse = (_error: Error) => {}
  const server = new InMemorySyncServer()
  const fetchRows = vi.spyOn(server, 'fetchRows')
  // Keeps the next fetch open and hands its reject function to the test, which thereby decides
  // when the exchange fails. Later fetches reach the server again.
  const holdUp = () => fetchRows.mockImplementationOnce(() => new Promise((_, reject) => (refuse = reject)))
  const begin = () => {
    session = connect({ uid: 'me', server })
  }
  setSetting('sync.fetchedFor', '')
  expectSync('me') // long before sync begins
  let isHere = false
  void whenDownloaded().then(() => (isHere = true))
  expect(syncEngine.getStatus()).toBe(SYNC_STATUS.SYNCING)

  holdUp()
  begin()
  await expect.poll(() => fetchRows.mock.calls.length).toBe(1)
  refuse(new TypeError('Failed to fetch'))
  await expect.poll(syncEngine.getStatus).toBe(SYNC_STATUS.OFFLINE)
  // After the failure no list counts as loading any more, yet whenDownloaded stays open: having
  // stopped waiting is not the same as having all records.
  expect([isHere, syncEngineState.pendingInitialLoads.size]).toEqual([false, 0])
  await syncEngine.flushNow()
  await expect.poll(() => isHere).toBe(true)
})

it('lets nothing of one account into another, and says whose data it is', async () => {
  addRecord(contacts, { id: 'tom', name: 'Tom' })
  const server = new InMemorySyncServer()
  const signOut = () => {}
  // Its owner is signed in in another tab, which syncs.
  Object.defineProperty(navigator, 'locks', {
    configurable: true,
    value: { request: () => new Promise(() => {}) },
  })
  // The lock above is never granted, yet the page must find out whose data it holds. The name
  // found is that of the earlier account, not the one passed here, and the one unsent record is
  // Tom.
  session = connect({ uid: 'somebody else', name: 'else@example.org', server, signOut, isForeign: true })
  await expect
    .poll(() => foreignData.getState().found)
    .toEqual({ kind: 'foreign', name: 'me@example.org', unsent: 1, signOut })
  await syncEngine.flushNow()
  expect(server.rows.size).toBe(0)
  expect(syncEngine.getStatus()).toBe(SYNC_STATUS.SYNCED)
  // Removes only the property set on the object itself, so that later tests see what the
  // environment offers.
  Reflect.deleteProperty(navigator, 'locks')
})

it('asks nobody whose data it is who has signed out meanwhile', async () => {
  foreignData.setState({ found: null })
  const told = vi.fn()
  const stopHearing = foreignData.subscribe(told)
  const account = { uid: 'somebody else', server: new InMemorySyncServer(), isForeign: true }
  const signOut = () => {}
  // This session is stopped at once and has the default signOut. If it still reported, the first
  // call heard would carry that function instead of the one from the second session.
  await connect(account).stop()
  session = connect({ ...account, signOut })
  await expect.poll(() => told.mock.calls[0]?.[0].found.signOut).toBe(signOut)
  stopHearing()
})
