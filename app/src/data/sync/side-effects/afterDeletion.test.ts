import { expect, test, vi } from 'vitest'
import { needBackendClient } from '@/data/backendClient'
import type { Changes } from '@/data/changes'
import { createStorageService } from '@/data/storageService'
import { afterDeletion } from './afterDeletion'
import { notYet } from './drainSideEffects'

vi.mock('@/data/backendClient')

const id = 'projects::ufer'
const mark = { id }

/** A device on which the project was deleted. What syncing changes there comes while the server is asked. */
async function deleteProject({ known, synced }: { known: Changes; synced: Changes }, answers: object[]) {
  const service = createStorageService()
  const { state } = await service.loadState()
  const save = async (changes: Changes) => {
    service.scheduleAutosave(state, changes)
    await service.saveNow(state)
  }
  await save([{ key: 'deletedHere', id, after: mark }, ...known])
  const query = {
    select: () => query,
    match: () => query,
    maybeSingle: () => query,
    throwOnError: async () => {
      await save([{ key: 'deletedHere', id, before: mark }, ...synced])
      return { data: answers.shift() }
    },
  }
  vi.mocked(needBackendClient).mockResolvedValue({ from: () => query } as never)
  const remove = vi.fn()
  const removeFiles = () => afterDeletion(remove)({ projectId: 'ufer' }, { clientToken: '', attempt: 1 })
  return { remove, removeFiles, end: service.dispose }
}

test('files go with a project whose deletion arrives while the server is asked about it', async () => {
  /** Answers what the project was when the question came. */
  const answers = [
    { rev: 3, deleted: false },
    { rev: 4, deleted: true },
  ]
  const { remove, removeFiles, end } = await deleteProject({ known: [], synced: [] }, answers)
  expect(await removeFiles()).toBe(notYet)
  expect(remove).not.toHaveBeenCalled()
  await removeFiles()
  expect(remove).toHaveBeenCalledOnce()
  await end()
})

test('files stay with a project that an edit from elsewhere brings back while the server is asked', async () => {
  const before = { id, rev: 3, hash: 'deleted here' }
  const after = { id, rev: 4, hash: 'edited elsewhere' }
  const known = [{ key: 'commonVersions', id, after: before }]
  const synced = [{ key: 'commonVersions', id, before, after }]
  const edited = { rev: 4, deleted: false }
  const { remove, removeFiles, end } = await deleteProject({ known, synced }, [edited, edited])
  expect(await removeFiles()).toBe(notYet)
  await removeFiles()
  expect(remove).not.toHaveBeenCalled()
  await end()
})
