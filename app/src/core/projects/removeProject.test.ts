import { expect, it, vi } from 'vitest'
import { readPrivateFile, writePrivateFile } from '@/shared/services/privateFiles'
import { inMemoryStorage } from '../../../test/privateFileSystem'
import { createProject, deletePermanently, findProject } from './index'
import { finishRemovals } from './removeProject'

it('finishes at the next start what a failure or a closed page has left of a deleted project', async () => {
  const storage = inMemoryStorage()
  vi.stubGlobal('navigator', { storage })
  for (const level of ['info', 'error'] as const) vi.spyOn(console, level).mockReturnValue()
  const plan = 'documents/ufer/plan.pdf'
  await writePrivateFile(plan, new Blob(['x']))
  createProject({ id: 'ufer', name: 'Kaltes Ufer' })
  const getDirectory = vi.spyOn(storage, 'getDirectory').mockRejectedValue(new Error('The disk is busy'))
  expect(await deletePermanently('ufer')).toBe(false)
  expect(findProject('ufer')).toBeUndefined()
  getDirectory.mockRestore()
  expect(await readPrivateFile(plan)).not.toBeNull()
  await finishRemovals()
  expect(await readPrivateFile(plan)).toBeNull()

  // Whatever comes back under its id later is another one.
  createProject({ id: 'ufer', name: 'Restored' })
  await writePrivateFile(plan, new Blob(['x']))
  await finishRemovals()
  expect(await readPrivateFile(plan)).not.toBeNull()
})
