import { expect, test, vi } from 'vitest'
import { needBackendClient } from '@/data/backendClient'
import { createStorageService } from '@/data/storageService'
import { afterDeletion } from './afterDeletion'
import { notYet } from './drainSideEffects'

vi.mock('@/data/backendClient')

test('files go with a project whose deletion arrives while the server is asked about it', async () => {
  const service = createStorageService()
  const { state } = await service.loadState()
  const mark = { id: 'projects::ufer' }
  const save = async (marks: { before?: object; after?: object }) => {
    service.scheduleAutosave(state, [{ key: 'deletedHere', id: mark.id, ...marks }])
    await service.saveNow(state)
  }
  await save({ after: mark })

  /** Answers what the project was when the question came. */
  const answers = [
    { rev: 3, deleted: false },
    { rev: 4, deleted: true },
  ]
  const query = {
    select: () => query,
    match: () => query,
    maybeSingle: () => query,
    throwOnError: async () => {
      await save({ before: mark })
      return { data: answers.shift() }
    },
  }
  vi.mocked(needBackendClient).mockResolvedValue({ from: () => query } as never)

  const remove = vi.fn()
  const removeFiles = () => afterDeletion(remove)({ projectId: 'ufer' }, { clientToken: '', attempt: 1 })
  expect(await removeFiles()).toBe(notYet)
  expect(remove).not.toHaveBeenCalled()
  await removeFiles()
  expect(remove).toHaveBeenCalledOnce()
  await service.dispose()
})
