/*
 * Runs endOldLinks against a faked IndexedDB and mocked link services, and checks which links it
 * ends. The note putBackAt starts the work, and a second note written at the end keeps it from
 * being repeated.
 */
import { IDBFactory } from 'fake-indexeddb'
import { expect, it, vi } from 'vitest'
import { hashContract } from '@/data/contracts'
import { endSigningLinks, listLinksBefore } from '@/data/contracts/services/signingLinks'
import { type Contract, contracts } from '@/data/records/contracts'
import { syncDb } from '@/data/sync/syncDb'
import { createSyncNotes, putBackAt } from '@/data/sync/syncNotes'
import { createProject } from '../projects'
import { addRecord } from '../records'
import { addContract } from './contractStore'
import { endOldLinks } from './endOldLinks'

// Runs the given function at once with an empty client, so the mocked services receive the calls.
vi.mock('../collab/askCollab', () => ({ askCollab: (ask: (client: object) => unknown) => ask({}) }))
vi.mock('@/data/contracts/services/signingLinks')

it('ends links to replaced texts once, which a server has opened again that was put back to an older copy', async () => {
  vi.stubGlobal('indexedDB', new IDBFactory())
  const { id: projectId } = createProject({ name: 'Volta' })
  const draft = addContract(projectId, { language: 'de', tariffId: '__none__' }) as Contract
  const { id: contractId } = addRecord(contracts, { ...draft, id: 'out', status: 'pending_signature' })
  const contentHash = await hashContract(draft)
  // 'present' has the hash of the text that is out and stays. 'replaced' has another hash; 'taken
  // back' has the right one, but its contract is a draft.
  vi.mocked(listLinksBefore).mockResolvedValue([
    { id: 'present', contractId, contentHash },
    { id: 'replaced', contractId, contentHash: 'old' },
    { id: 'taken back', contractId: draft.id, contentHash },
  ])
  await endOldLinks()
  expect(listLinksBefore).not.toHaveBeenCalled()

  await createSyncNotes(syncDb).write(putBackAt, 1)
  // The first run notes 1 as done; the second finds 1 <= 1 and stops.
  await endOldLinks()
  await endOldLinks()
  expect(vi.mocked(endSigningLinks).mock.calls.map(([, which]) => which)).toEqual([
    { id: 'replaced' },
    { id: 'taken back' },
  ])
})
