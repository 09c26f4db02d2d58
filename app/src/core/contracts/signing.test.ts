/*
 * Checks whom a contract is put before and which sharing jobs are queued once the server's answer
 * is compared with the device. Requests to the server and the job queue are mocked: askCollab
 * fails as offline unless a test gives it answers, and enqueueSideEffect merely records its calls.
 * The first tests therefore look at what shareContract has stored by the time it fails, the later
 * ones at the jobs that takeSharedContracts queues.
 */
import { expect, it, vi } from 'vitest'
import { addContact } from '@/core/contacts'
import { createProject } from '@/core/projects'
import { addRecord, getRecord } from '@/core/records'
import { contracts } from '@/data/records/contracts'
import { sharedProjects } from '@/data/records/sharedProjects'
import { enqueueSideEffect, listSideEffects } from '@/data/sync/side-effects/queue'
import { askCollab } from '../collab/askCollab'
import { addContract, deleteContract, updateContract } from '.'
import { shareContract, takeSharedContracts } from './signing'

// Replaces the signed-in uid alone; everything else in the module stays real.
vi.mock(import('@/data/auth'), async (original) => ({ ...(await original()), getCurrentUid: () => 'mira' }))
vi.mock(import('../collab/projectMembers'), async (original) => ({
  ...(await original()),
  // 'Ivo' has a capital letter here and none in the contact below, so the comparison of addresses
  // has to ignore case.
  findProjectMembers: async () =>
    [
      { uid: 'ivo', email: 'Ivo@home.example' },
      { uid: 'jana', email: 'jana@home.example' },
    ] as never,
}))
vi.mock('../collab/askCollab', () => ({ askCollab: vi.fn(() => Promise.reject(new Error('offline'))) }))
vi.mock('@/data/sync/side-effects/queue')

it.each([
  ['also at another address', ['ivo@office.example', 'ivo@home.example'], 'ivo@office.example', 'ivo'],
  ['at none of somebody else', ['kim@office.example'], 'kim@office.example', null],
])('finds who signs among those who plan the project, %s', async (_, emails, email, uid) => {
  const { id: projectId } = createProject({ name: 'Volta' })
  addRecord(sharedProjects, { id: projectId, role: 'owner' } as never)
  addContact({ name: email, emails })
  const contract = addContract(projectId, { language: 'de', tariffId: '__none__' })
  if (!contract) throw new Error('No contract')
  const { formData } = contract
  const contractor = { ...formData.contractor, email }
  updateContract(contract.id, { formData: { ...formData, contractor }, status: 'pending_signature' })
  // The request fails, but contractorUid has to be stored before it is made.
  await expect(shareContract(contract.id)).rejects.toThrow('offline')
  expect(getRecord(contracts, contract.id)?.contractorUid).toBe(uid)
})

it.each([
  ['whoever takes over before anybody has signed', {}, 'jana'],
  ['whoever has signed before', { signedVersions: [{ id: 'first' }] }, 'ivo'],
])('puts a contract that names somebody else by now before %s', async (_, fields, uid) => {
  const { id: projectId } = createProject({ name: 'Volta' })
  addRecord(sharedProjects, { id: projectId, role: 'owner' } as never)
  const contract = addContract(projectId, { language: 'de', tariffId: '__none__' })
  if (!contract) throw new Error('No contract')
  const { formData } = contract
  const contractor = { ...formData.contractor, email: 'jana@home.example' }
  // The contract is still before 'ivo' while its text already names Jana's address. With nothing
  // signed it moves to 'jana'; a kept signed version holds it with 'ivo'.
  const sent = { status: 'pending_signature', contractorUid: 'ivo', ...fields }
  updateContract(contract.id, { ...sent, formData: { ...formData, contractor } } as never)
  await expect(shareContract(contract.id)).rejects.toThrow('offline')
  expect(getRecord(contracts, contract.id)?.contractorUid).toBe(uid)
})

it('puts a contract before its contractor again that a server lacks since it was put back to an older copy', async () => {
  const { id: projectId } = createProject({ name: 'Volta' })
  addRecord(sharedProjects, { id: projectId, role: 'owner' } as never)
  // Of the three only the first is shared again: the second has no sharedAt, so the server never
  // had it to lose, and the third no longer waits for a signature.
  const states = [
    { status: 'pending_signature', sharedAt: '2027-01-02' },
    { status: 'pending_signature' }, // its link alone is out
    { status: 'fully_signed', sharedAt: '2027-01-02' },
  ]
  const [waiting] = states.map((state) => {
    const contract = addContract(projectId, { language: 'de', tariffId: '__none__' })
    updateContract(contract?.id ?? '', state as never)
    return contract?.id
  })
  // The queue is empty in the first run and holds the share job in the second, which must not add
  // another.
  vi.mocked(listSideEffects)
    .mockResolvedValueOnce([])
    .mockResolvedValueOnce([{ payload: { id: waiting } }] as never)
  for (const _ of ['first', 'while it waits']) {
    // Each run asks the server twice, and both answers are empty: it has none of these contracts.
    vi.mocked(askCollab).mockResolvedValueOnce([]).mockResolvedValueOnce([])
    await takeSharedContracts()
  }
  expect(vi.mocked(enqueueSideEffect).mock.calls).toEqual([['contract-share', { id: waiting }]])
})

it.each([
  ['puts the present text in its place', 'pending_signature', ['contract-take-back', 'contract-share']],
  ['takes it back again', 'draft', ['contract-take-back']],
])(
  'lets nobody sign an old text that a server offers since it was put back: %s',
  async (_, status, kinds) => {
    const { id: projectId } = createProject({ name: 'Volta' })
    addRecord(sharedProjects, { id: projectId, role: 'owner' } as never)
    const contract = addContract(projectId, { language: 'de', tariffId: '__none__' })
    if (!contract) throw new Error('No contract')
    const { id } = contract
    // This sharedAt is later than the updatedAt of the server's copy below, which marks that copy
    // as the older text.
    updateContract(id, { status, sharedAt: '2027-01-03' })
    const old = { ...contract, status: 'pending_signature', updatedAt: '2027-01-01', contentHash: 'old' }
    vi.mocked(listSideEffects).mockResolvedValue([])
    vi.mocked(askCollab).mockResolvedValueOnce([old]).mockResolvedValueOnce([old])
    await takeSharedContracts()
    const { calls } = vi.mocked(enqueueSideEffect).mock
    // Keeps the jobs that concern this contract. It compares the payload's values because one kind
    // of job calls the id contractId and the other id.
    const queued = calls.filter(([, payload]) => Object.values(payload as object).includes(id))
    // The order counts: the old text is taken back before the present one is shared. A draft has
    // nothing to share, so taking back is all that is queued.
    expect(queued.map(([kind]) => kind)).toEqual(kinds)
    // The job names the hash of the old text, so it is aimed at that text and not at the present
    // one.
    expect(queued[0]?.[1]).toEqual({ contractId: id, contentHash: 'old' })
  },
)

it('has a draft to send again for whoever undoes the deletion of a contract that was out', () => {
  const { id: projectId } = createProject({ name: 'Volta' })
  const contract = addContract(projectId, { language: 'de', tariffId: '__none__' })
  if (!contract) throw new Error('No contract')
  const { id } = contract
  updateContract(id, { status: 'pending_signature' })
  deleteContract({ ...contract, status: 'pending_signature' })
  // Undoing passes nothing but the deleted flag, so the draft status expected below isn't set by
  // the test itself.
  updateContract(id, { deleted: false })
  expect(getRecord(contracts, id)?.status).toBe('draft')
})
