import { expect, it } from 'vitest'
import { createProject } from '@/core/projects'
import { contracts } from '@/data/records/contracts'
import { addRecord, getRecord, openHistory, placeUpload, redo, undo, updateRecord } from '.'

it('gives a file its lasting address again when the step that added it is undone and done again', async () => {
  const { id: projectId } = createProject({ name: 'Kaltes Ufer' })
  const { id } = addRecord(contracts, { projectId, status: 'draft' } as never)
  openHistory(projectId)
  const scan = { analogFile: '{PENDING}:blob', pendingBlobKey: 'blob', pendingClientToken: 'token' }
  updateRecord(contracts, id, scan, { description: 'Add signed scan' })
  const address = 'https://example.org/signed.pdf'
  expect(await placeUpload('token', address)).toBe(true)
  undo()
  expect(getRecord(contracts, id)?.analogFile).toBeUndefined()
  redo()
  await Promise.resolve()
  expect(getRecord(contracts, id)?.analogFile).toBe(address)
  expect(getRecord(contracts, id)).not.toHaveProperty('pendingClientToken')
})
