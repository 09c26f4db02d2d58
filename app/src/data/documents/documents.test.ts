/*
 * Runs the document services and the link checks against an in-memory private file system, so
 * records and the stored bytes are tested together. A document is added, given versions, copied or
 * deleted through the services, and then read back by its reference and project id. The last tests
 * cover the merging of versions when a record is read, and the reasons for which a link is
 * refused.
 */
import { beforeEach, expect, it, vi } from 'vitest'
import { type ProjectDocument, documents as section } from '@/data/records/project-sections/documents'
import { inMemoryStorage } from '../../../test/privateFileSystem'
import { documentsOfCopy } from './documentPaths'
import { createLinkRecord, findLinkProblem } from './index'
import {
  copyDocumentFiles,
  loadFromLocalStorage,
  pictureOf,
  validateDocumentFile,
} from './services/documentFiles'
import { addDocument, deleteDocument, uploadNewVersion } from './services/projectDocumentService'

// A new storage before each test keeps files of project "p" from leaking into the next one.
beforeEach(() => void vi.stubGlobal('navigator', { storage: inMemoryStorage() }))

/**
 * One ASCII character is one byte, so the default size of 3 stores the text "xxx", which the copy
 * test reads back.
 */
const file = (name: string, type = '', size = 3) => new File(['x'.repeat(size)], name, { type })
const megabyte = 1024 * 1024

// An allowed ending or an allowed media type is enough, and capitals don't matter. The limit is
// inclusive: 10,485,760 bytes pass, one more fails.
it.each([
  [file('a.PDF'), true],
  [file('scan', 'application/pdf'), true],
  [file('x.html', 'text/html'), false],
  [file('full.txt', '', 10 * megabyte), true],
  [file('over.txt', '', 10 * megabyte + 1), false],
])('takes papers and pictures up to 10 MB', (candidate, valid) => {
  expect(validateDocumentFile(candidate).valid).toBe(valid)
})

it('reads a stored file as what its ending says, and only from its own project', async () => {
  // The ending wins over the contradicting type, and an unknown document type becomes "other"
  // before it can get into the path.
  const added = await addDocument(file('Script.pdf', 'text/html'), 'p', '../../evil')
  expect(added).toMatchObject({ file_type: 'application/pdf', document_type: 'other', version: 1 })
  const path = added.file_path ?? ''
  expect((await loadFromLocalStorage(path, 'p'))?.type).toBe('application/pdf')
  expect(await loadFromLocalStorage(path, 'other')).toBeNull()
  for (const foreign of [
    '{OPFS}:backups/x/y.pdf',
    '{OPFS}:documents/p/../q.pdf',
    '{OPFS}:documents/p/a/b.pdf',
    'x',
  ])
    expect(await loadFromLocalStorage(foreign, 'p')).toBeNull()
})

it('keeps the last ten versions, and removes all files with the document', async () => {
  let list: readonly ProjectDocument[] = [await addDocument(file('a.txt'), 'p', 'script')]
  const id = list[0]?.id ?? ''
  // Ten uploads follow version 1, which makes eleven; the oldest drops out. The name stays that of
  // the first file, while the type follows the newest.
  for (let version = 2; version <= 11; version++) list = await uploadNewVersion(list, id, file('b.jpg'), 'p')
  const [document] = list
  expect(document).toMatchObject({ file_name: 'a.txt', file_type: 'image/jpeg', version: 11 })
  expect(['p', 'other'].map((id) => document && pictureOf(document, id))).toEqual([document?.file_path, null])
  expect(document?.versions?.map(({ version }) => version)).toEqual([2, 3, 4, 5, 6, 7, 8, 9, 10, 11])
  expect(await deleteDocument(list, id, 'p')).toEqual([])
  expect(await loadFromLocalStorage(document?.file_path ?? '', 'p')).toBeNull()
  await expect(uploadNewVersion([], id, file('b.txt'), 'p')).rejects.toThrow('not found')
})

it('gives a copied project files of its own', async () => {
  const original = await addDocument(file('a.txt'), 'p', 'script')
  const [copy] = documentsOfCopy([original], 'p', 'q')
  // The number counts failures, so 0 is success. The copied record and the copied file must arrive
  // at the same path independently, or the read below finds nothing.
  expect(await copyDocumentFiles([original], 'p', 'q')).toBe(0)
  await deleteDocument([original], original.id, 'p')
  expect(await (await loadFromLocalStorage(copy?.file_path ?? '', 'q'))?.text()).toBe('xxx')
})

it('keeps two versions that were stored at once, numbered by their time', async () => {
  const first = await addDocument(file('a.txt'), 'p', 'script')
  const version = (id: string, uploaded_at: string) => ({
    ...(first.versions?.[0] as NonNullable<ProjectDocument['versions']>[number]),
    id,
    version: 2,
    file_path: `{OPFS}:documents/p/${id}.txt`,
    uploaded_at,
  })
  // The later upload stands first, so that only sorting by time can give the expected numbers.
  const merged = {
    ...first,
    versions: [...(first.versions ?? []), version('late', '2999-02'), version('early', '2999-01')],
  }
  const [read] = section.read?.([merged]) ?? []
  expect(read?.versions?.map(({ id, version: number }) => [id, number]).slice(1)).toEqual([
    ['early', 2],
    ['late', 3],
  ])
  expect(read).toMatchObject({ version: 3, file_path: '{OPFS}:documents/p/late.txt' })
  // A record already in order comes back as the same object, so reading it again changes nothing.
  expect(section.read?.([read])[0]).toBe(read)
})

it.each([
  ['', 'empty'],
  ['javascript:alert(1)', 'scheme-not-allowed'],
  ['not a link', 'unparseable'],
  [`https://a.de/${'x'.repeat(2048)}`, 'too-long'],
  ['example.org/plan', null],
])('checks the link "%s"', (text, problem) => {
  expect(findLinkProblem(text)).toBe(problem)
  if (!problem) expect(createLinkRecord({ url: text, documentType: 'other' }).url).toBe(`https://${text}`)
})
