/*
 * Follows shared files from their first bytes to their destination: recognising and checking them,
 * staging a batch, moving it to the inbox, and routing single files. Intake and inbox tests write
 * to the same staging store, so the first removes its files before the second counts what is
 * there. The routes run against handles made up in each test, and a last table checks what they
 * refuse.
 */
import { expect, it, vi } from 'vitest'
import type { Expense } from '@/data/records/expenses'
import type { SharedDocument } from '@/data/records/sharedDocuments'
import { eventBus } from '@/shared/services/eventBus'
import { inMemoryStorage } from '../../../test/privateFileSystem'
import {
  deferToInbox,
  intakeSharedFiles,
  listStagedFiles,
  readShareBatch,
  removeStagedFile,
  routeSharedFile,
  type ShareHandles,
  safeMimeType,
  sniffMimeType,
  stageSharedFiles,
  takeAnnouncedBatch,
  validateSharedFile,
} from '.'
import { endingOf, largestSharedFile } from './fileKinds'

const pdf = new Blob(['%PDF-1.7'], { type: 'application/pdf' })
/**
 * One byte for each letter, so "\xff" gives the single byte 255; encoding the text as UTF-8 would
 * make two of it.
 */
const bytesOf = (text: string) => Uint8Array.from(text, (letter) => letter.charCodeAt(0))

// Signatures cut one byte short must not match. The "1234" fills the four bytes that differ from
// file to file, and WEBP needs all twelve bytes, just as many as the intake cuts off for this
// check.
it.each([
  ['%PD', null],
  ['%PDF', 'application/pdf'],
  ['\xff\xd8\xff\0', 'image/jpeg'],
  ['RIFF1234WEB', null],
  ['RIFF1234WEBP', 'image/webp'],
  ['1234ftypheic', 'image/heic'],
  ['PK\x03\x04', 'application/zip'],
  ['<html>', null],
])('reads from the first bytes %j that a file is %s', (start, type) => {
  expect(sniffMimeType(bytesOf(start))).toBe(type)
})

it('takes what can be used, by its type, its name or its content, and names no path', () => {
  // Brings both outcomes down to one word: the kind of an accepted file or the reason for a
  // refusal.
  const reasonOf = (file: Parameters<typeof validateSharedFile>[0]) => {
    const verdict = validateSharedFile(file)
    return verdict.ok ? verdict.kind : verdict.reason
  }
  // The limit itself is still allowed; one byte more is not.
  expect(reasonOf({ name: 'a.pdf', size: largestSharedFile })).toBe('pdf')
  expect(reasonOf({ name: 'a.pdf', size: largestSharedFile + 1 })).toBe('tooLarge')
  expect(reasonOf({ name: 'a.pdf', size: 0 })).toBe('empty')
  expect(reasonOf({ name: 'a.exe', mimeType: 'text/html', size: 1 })).toBe('unsupportedType')
  // Bytes alone are enough, without a name, a type or a size.
  expect(reasonOf({ bytes: bytesOf('%PDF-') })).toBe('pdf')
  // Neither slash, backslash nor double dot is left in the name.
  expect(validateSharedFile({ name: '../..\\./x..pdf' })).toMatchObject({ safeName: '.x.pdf' })
})

// The columns are the name, the type it was sent with, the type it opens as and the ending it is
// kept with. A known ending wins over the sent type, "scan" has none and goes by its type, and
// HTML comes out as plain bytes.
it.each([
  ['x.pdf', 'text/html', 'application/pdf', 'pdf'],
  ['bill.xml', 'application/xml', 'text/plain', 'xml'],
  ['scan', 'image/jpeg', 'image/jpeg', 'jpg'],
  ['page.html', 'text/html', 'application/octet-stream', 'bin'],
])('opens %s, sent as %s, as %s', (name, sentAs, opensAs, ending) => {
  expect(safeMimeType(name, sentAs)).toBe(opensAs)
  expect(endingOf(name, sentAs)).toBe(ending)
})

it('keeps what came together, and tells of the rest', async () => {
  const heard = vi.fn()
  const stop = eventBus.subscribe('share:received', heard)
  // The batch id is generated, so it is taken out before the rest is compared. The four items are
  // a file without a type, an address that fails, one that can be read, and a file with neither a
  // name nor a telling type.
  const { batchId, ...result } = await intakeSharedFiles(
    [
      { blob: pdf, name: 'Dispo.pdf' },
      { url: 'gone', name: 'Lost.pdf' },
      { url: 'photo', name: 'Photo.jpg', mimeType: 'image/jpeg' },
      { blob: new Blob(['%PDF-1.7']), mimeType: 'application/octet-stream' },
    ],
    { readBlob: async (url) => (url === 'photo' ? new Blob(['p']) : Promise.reject(new Error('gone'))) },
  )
  expect(result).toEqual({ staged: 3, rejected: [{ name: 'Lost.pdf', reason: 'unreadable' }] })
  // One event for the whole batch, and its count leaves out the rejected file.
  expect(heard.mock.calls).toEqual([[{ batchId, count: 3 }]])
  // The second call gets null, since taking the batch also forgets it.
  expect([takeAnnouncedBatch(), takeAnnouncedBatch()]).toEqual([batchId, null])
  const files = await readShareBatch(batchId)
  // Sorted by name, because files of one batch share their time of arrival and age gives them no
  // order.
  expect(files.map(({ name }) => name).sort()).toEqual(['Dispo.pdf', 'Photo.jpg', 'shared-file'])
  // The declared type says nothing and there is no name, so the type was read from the content.
  expect(files.find(({ name }) => name === 'shared-file')?.mimeType).toBe('application/pdf')
  expect(new Set(files.map(({ receivedAt }) => receivedAt)).size).toBe(1)
  expect(await files.find(({ name }) => name === 'Dispo.pdf')?.blob.text()).toBe('%PDF-1.7')

  // An empty file is refused, which leaves nothing to stage: no batch, and no second event.
  expect(await intakeSharedFiles([{ blob: new Blob([]), name: 'a.pdf' }])).toMatchObject({ batchId: null })
  expect(heard).toHaveBeenCalledTimes(1)
  stop()
  // The next test expects exactly its own two files in the store.
  for (const { id } of files) await removeStagedFile(id)
})

it('lists a file in the inbox before it leaves its place on the device', async () => {
  const { batchId } = await stageSharedFiles([{ blob: pdf, name: 'First.pdf' }, { blob: pdf }])
  const files = await readShareBatch(batchId)
  // Without an account nothing is deferred, and the files stay staged for the attempts below.
  expect(await deferToInbox(files, { uid: null, setSharedDocuments: () => {} })).toEqual({ deferred: 0 })
  // Saving the list fails here, as if the application ended midway. Both files must still be
  // staged afterwards, or they would be lost.
  const killed = deferToInbox(files, {
    uid: 'me',
    setSharedDocuments: () => Promise.reject(new Error('killed')),
  })
  await expect(killed).rejects.toThrow('killed')
  expect(await listStagedFiles()).toHaveLength(2)

  // Stands for a document added elsewhere; it must survive, which shows that the update starts
  // from the latest list.
  let documents: SharedDocument[] = [{ id: 'of another tab' } as SharedDocument]
  const [first, second] = files
  // Refuses only the first file, recognised by its id in the path. The second must get through all
  // the same.
  const enqueue = vi.fn(async ({ path }: { path: string }) => {
    if (path.includes(String(first?.id))) throw new Error('The queue is full')
    return { blobKey: 'key', reference: '{PENDING}:key', clientToken: 'token', sideEffectId: 1, localUrl: '' }
  })
  const setSharedDocuments = (update: (latest: readonly SharedDocument[]) => SharedDocument[]) => {
    documents = update(documents)
  }
  expect(await deferToInbox(files, { uid: 'me', setSharedDocuments, enqueue })).toEqual({ deferred: 1 })
  expect(documents.map(({ id }) => id)).toEqual(['of another tab', second?.id])
  expect(documents[1]).toMatchObject({
    attachmentPath: `me/${second?.id}.pdf`,
    attachmentUrl: '{PENDING}:key',
  })
  // The refused file keeps its place on the device, and only the deferred one has left.
  expect((await listStagedFiles()).map(({ id }) => id)).toEqual([first?.id])
})

/**
 * The file is the same PDF each time, so the category "bill" goes by way of `readInvoice`.
 */
const route = (
  category: string,
  handles: ShareHandles,
  target?: Parameters<typeof routeSharedFile>[0]['target'],
) =>
  routeSharedFile({
    stagedFile: { name: 'Dispo.pdf', mimeType: 'application/pdf', blob: pdf },
    category,
    target,
    handles,
  })

it('brings each file to where it belongs', async () => {
  // Gives the receipts a storage in memory, since the routes really keep the file.
  vi.stubGlobal('navigator', { storage: inMemoryStorage() })
  let expenses: Expense[] = []
  const books: ShareHandles = {
    currentUid: 'me',
    setExpenses: (update) => {
      expenses = update(expenses)
    },
  }
  await route('receipt', books)
  const readInvoice = vi.fn(() => ({
    status: 'parsed' as const,
    expenseInput: { vendor: 'Kranich Verleih' },
  }))
  expect(await route('bill', { ...books, readInvoice })).toMatchObject({ parsed: true, status: 'parsed' })
  // The duplicate leaves no trace: the list below holds only the receipt and the first bill.
  expect(await route('bill', { ...books, readInvoice: () => ({ status: 'duplicate' }) })).toMatchObject({
    expenseId: null,
  })
  expect(expenses).toMatchObject([
    { uid: 'me', status: 'draft', kind: 'receipt' },
    { vendor: 'Kranich Verleih', isVendorBill: true },
  ])
  // Each kept file is named after the id of its own expense.
  for (const { id, attachmentUrl } of expenses) expect(attachmentUrl).toBe(`{OPFS}:receipts/${id}.pdf`)

  const requestBriefImport = vi.fn()
  const createProject = vi.fn(() => ({ id: 'new' }))
  await route('callSheet', { createProject, requestBriefImport }, { kind: 'new', name: '  ' })
  expect(createProject).toHaveBeenCalledWith({ name: 'Untitled project' })
  expect(requestBriefImport).toHaveBeenCalledWith({
    projectId: 'new',
    file: expect.any(File),
    sourceName: 'Dispo.pdf',
  })

  const updateOwnedItem = vi.fn()
  const uploadGearImage = async () => '{OPFS}:images/a.webp'
  await route('gearPhoto', { updateOwnedItem, uploadGearImage }, { itemId: 'lens' })
  expect(updateOwnedItem).toHaveBeenCalledWith('lens', { photo_url: '{OPFS}:images/a.webp' })
})

// Attempts are functions, so that each rejection arises inside its own test. The photo has no
// handles either, yet the missing item is reported: that check comes first.
it.each<[string, () => Promise<unknown>, string]>([
  [
    'receipt without an account',
    () => route('receipt', {}),
    'stageExpenseFromSharedFile: missing currentUid',
  ],
  [
    'call sheet without a project',
    () => route('callSheet', { requestBriefImport: () => {} }, { kind: 'existing', projectId: '' }),
    'routeCallSheet: could not resolve a target project',
  ],
  ['photo without an item', () => route('gearPhoto', {}), 'routeGearPhoto: missing itemId'],
  ['file of no kind', () => route('other', {}), 'routeSharedFile: unknown category "other"'],
])('refuses a %s', async (_, attempt, message) => {
  await expect(attempt()).rejects.toThrow(message)
})
