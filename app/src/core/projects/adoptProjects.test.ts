/*
 * Runs the adoption for one user over in-memory file storage, first with a lookup that fails, then
 * with one that answers. Three projects cover the cases: the user's own, somebody else's that the
 * answer leaves out, and somebody else's that it lists. Only the second gets a new id, and its
 * shot, contract and file have to follow.
 */
import { expect, it, vi } from 'vitest'
import { addRecord, getRecords } from '@/core/records'
import { contracts } from '@/data/records/contracts'
import { projects } from '@/data/records/projects'
import { shots } from '@/data/records/shots'
import { readPrivateFile, writePrivateFile } from '@/shared/services/privateFiles'
import { inMemoryStorage } from '../../../test/privateFileSystem'
import { adoptProjects } from './adoptProjects'
import { createProject } from './index'

it('gives projects from before the sign-in new ids where somebody else had saved them, and leads all links there', async () => {
  vi.stubGlobal('navigator', { storage: inMemoryStorage() })
  const file_path = '{OPFS}:documents/theirs/plan.pdf'
  await writePrivateFile('documents/theirs/plan.pdf', new Blob(['x']))
  createProject({ id: 'mine', name: 'Mine', ownerUid: 'lou' })
  createProject({
    id: 'theirs',
    name: 'Theirs',
    ownerUid: 'kim',
    documents: [{ id: 'plan', file_path }] as never,
  })
  for (const id of ['mine', 'theirs']) {
    addRecord(shots, { id: `shot of ${id}`, project_id: id } as never)
    addRecord(contracts, { id: `contract of ${id}`, projectId: id } as never)
  }
  const before = getRecords(shots)[0]
  // From a backup: nobody here knows any more that it is shared.
  createProject({ id: 'shared', name: 'Shared', ownerUid: 'kim' })
  const answer = { id: 'shared', ownerUid: 'kim', role: 'editor', canViewBudget: false } as const
  const failure = Promise.reject(new TypeError('offline'))
  await adoptProjects('lou', () => failure)
  // A failed lookup leaves all ids alone, since without an answer a shared project looks just like
  // a foreign one.
  expect(getRecords(projects).map(({ id }) => id)).toEqual(['mine', 'theirs', 'shared'])
  await adoptProjects('lou', async () => [{ ...answer, canViewAllContracts: false }])
  const [mine, theirs, shared] = getRecords(projects)
  expect([mine?.id, theirs?.name, shared?.id]).toEqual(['mine', 'Theirs', 'shared'])
  expect(theirs?.id).not.toBe('theirs')
  expect(theirs).not.toHaveProperty('ownerUid')
  expect(getRecords(shots).map(({ project_id }) => project_id)).toEqual(['mine', theirs?.id])
  // Compares by identity, not content: the shot of a project that keeps its id must not even be
  // rewritten.
  expect(getRecords(shots)[0]).toBe(before)
  expect(getRecords(contracts)).toMatchObject([
    { id: 'contract of mine' },
    { id: 'contract of theirs', projectId: theirs?.id },
  ])
  // The folder carries the project id, so the file must be gone from the old path and readable
  // under the new one.
  const files = ['theirs', theirs?.id].map((id) => readPrivateFile(`documents/${id}/plan.pdf`))
  expect((await Promise.all(files)).map(Boolean)).toEqual([false, true])
})
