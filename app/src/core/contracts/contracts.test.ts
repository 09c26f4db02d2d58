/*
 * Takes contracts through signing, sharing, rejection, scans and handover, and checks the stored
 * record after each step. Most tests start from signedContract, which leaves a contract signed by
 * its producer alone. Those about other people's contracts spread that record, set creatorUid to
 * 'mira' and pass the copy to takeSharedContract as if it had arrived from her. In such copies
 * contentHash vouches for the text and updatedAt gives the order of arrival, so a test decides
 * through these two what has to be taken or refused.
 */
import { expect, it } from 'vitest'
import { patchProfile } from '@/core/companies'
import { createProject } from '@/core/projects'
import { readQuoteSource } from '@/core/quotes'
import { addRecord, getRecord, loadRecords } from '@/core/records'
import { actingUid } from '@/data/auth'
import { hashContract } from '@/data/contracts'
import { contracts } from '@/data/records/contracts'
import { customerQuotes, type Quote } from '@/data/records/customerQuotes'
import { sharedProjects } from '@/data/records/sharedProjects'
import {
  addContract,
  checkSignatures,
  handOverContract,
  offerContract,
  rejectContract,
  reopenContract,
  revertAnalogUploadForDroppedUpload,
  signContract,
  takeSignature,
  updateContract,
} from '.'
import { forgetContractsOfOthers, takeSharedContract } from './signing'

const signature = { image: 'data:image/png;base64,AAAA', name: 'Mira Lind' }

/**
 * Puts a new contract out for signature, then signs it as producer, which leaves it at
 * signed_producer. It returns a reader instead of the record: each read() looks the contract up
 * again, so an assertion sees what the last call stored.
 */
async function signedContract() {
  const { id: projectId } = createProject({ name: 'Kaltes Ufer' })
  const { id } = addContract(projectId, { language: 'de', tariffId: '__none__' }) ?? { id: '' }
  updateContract(id, { status: 'pending_signature' })
  await signContract(id, 'producer', signature)
  const read = () => {
    const contract = getRecord(contracts, id)
    if (!contract) throw new Error('The contract is gone')
    return contract
  }
  return { id, read }
}

it('lets no name stand under figures that it was not given for', async () => {
  const { id, read } = await signedContract()
  expect(read()).toMatchObject({ status: 'signed_producer', signatureProducer: { name: 'Mira Lind' } })
  // Nothing has changed since the signature, so this check has to leave it standing. Without this
  // step the test would also pass if checkSignatures dropped every signature.
  await checkSignatures(read())
  expect(read().status).toBe('signed_producer')

  // Another device changed it before it heard of the signature.
  const { formData } = read()
  // The day rate becomes 900 while the signature was given for the earlier formData. After the
  // check the contract is an unsigned draft with the new rate, and the earlier text has moved to
  // signedVersions together with its signature.
  updateContract(id, { formData: { ...formData, compensation: { dayRate: 900 } } })
  await checkSignatures(read())
  expect(read()).toMatchObject({
    status: 'draft',
    signatureProducer: null,
    formData: { compensation: { dayRate: 900 } },
    signedVersions: [{ formData, signatureProducer: { name: 'Mira Lind' } }],
  })
  // Reopening a draft that has no signature left must not store a second version, so the count
  // stays at 1.
  reopenContract(read())
  expect(read().signedVersions).toHaveLength(1)
})

it('takes over no other text under the hash of what was signed', async () => {
  const { read } = await signedContract()
  const shared = { ...read(), id: 'shared', creatorUid: 'mira', updatedAt: '1' }
  const contentHash = await hashContract(shared)
  await takeSharedContract({ ...shared, contentHash })
  const formData = { ...shared.formData, compensation: { dayRate: 300 } }
  // This copy is newer ('2' after '1') but has a day rate of 300 under the hash of the first text.
  // The order would let it in, the hash doesn't: formData and sharedAt stay as they were.
  await takeSharedContract({ ...shared, formData, updatedAt: '2', contentHash })
  expect(getRecord(contracts, 'shared')).toMatchObject({ formData: shared.formData, sharedAt: '1' })
})

it('forgets contracts of others once the person may no longer read them, and none of their own', async () => {
  const { id, read } = await signedContract()
  const shared = { ...read(), creatorUid: 'mira', updatedAt: '1' }
  // One hash serves all four copies, though id, contractorUid and the contractor's signature
  // differ between them.
  const contentHash = await hashContract(shared)
  const signatureContractor = shared.signatureProducer
  // 'seen' stays because its id is in the set below, 'lost' goes because it isn't. 'own' and
  // 'never signed' both name the acting person as contractor, but a signature stands on 'own'
  // alone, and that is what keeps it.
  for (const contract of [
    { ...shared, id: 'seen' },
    { ...shared, id: 'lost' },
    { ...shared, id: 'own', contractorUid: actingUid(), signatureContractor },
    { ...shared, id: 'never signed', contractorUid: actingUid() },
  ])
    await takeSharedContract({ ...contract, contentHash })
  // The set holds the ids that may still be read. The contract made on this device isn't among
  // them either and stays all the same, as the person wrote it.
  forgetContractsOfOthers(new Set(['seen']))
  expect(['seen', 'lost', 'never signed', 'own', id].filter((one) => getRecord(contracts, one))).toEqual([
    'seen',
    'own',
    id,
  ])
})

it('leaves to its writer what was taken back, unless both sides had signed it, or the person had', async () => {
  const { read } = await signedContract()
  const shared = { ...read(), creatorUid: 'mira', updatedAt: '1' }
  const contentHash = await hashContract(shared)
  const signatureContractor = { ...shared.signatureProducer, name: 'Nuri' } as never
  // All these ids go into the set at the end, so whatever is forgotten goes because it was taken
  // back, not because it may no longer be read.
  const ids = ['half signed', 'agreed', 'offered', 'own']
  for (const contract of [
    { ...shared, id: 'half signed' },
    { ...shared, id: 'agreed', signatureContractor, status: 'fully_signed' },
    { ...shared, id: 'offered', contractorUid: actingUid() },
    { ...shared, id: 'own', contractorUid: actingUid(), signatureContractor },
  ]) {
    // Each contract arrives twice: first as signed, then at '2' as a draft, which is how a
    // contract that was taken back looks.
    await takeSharedContract({ ...contract, contentHash })
    // 'agreed' comes back as a draft with both signatures still on it; the others come back with
    // none.
    const left = contract.id === 'agreed' ? {} : { signatureProducer: null, signatureContractor: null }
    await takeSharedContract({ ...contract, ...left, status: 'draft', updatedAt: '2', contentHash })
  }
  // Older versions didn't note who wrote a contract: it was the person at the device.
  addRecord(contracts, { ...shared, id: 'old', creatorUid: '', status: 'draft', sharedAt: '1' })
  // With its draft status and a sharedAt, 'old' would look taken back too, but without a
  // creatorUid it counts as the person's own and stays.
  ids.push('old')
  forgetContractsOfOthers(new Set(ids))
  expect(ids.filter((one) => getRecord(contracts, one))).toEqual(['agreed', 'own', 'old'])
})

it('keeps what both sides have signed, also on a device that hears of it once it was taken back', async () => {
  const { read } = await signedContract()
  const { signatureProducer, formData } = read()
  const signatureContractor = { ...signatureProducer, name: 'Nuri', signedAt: '2' } as never
  const shared = { ...read(), creatorUid: 'mira', signatureContractor, updatedAt: '1' }
  const contentHash = await hashContract(shared)
  // 'early' is known here as fully signed before it is taken back. 'late' is first heard of as a
  // draft that still carries both signatures. Both have to end with the same record.
  const late = { ...shared, id: 'late' }
  const early = { ...shared, id: 'early' }
  await takeSharedContract({ ...early, status: 'fully_signed', contentHash })
  for (const contract of [late, early]) {
    await takeSharedContract({ ...contract, status: 'draft', contentHash })
    // The same draft comes once more with a later updatedAt. toMatchObject also compares the
    // length of arrays, so a second kept version would fail the check below.
    await takeSharedContract({ ...contract, status: 'draft', updatedAt: '2', contentHash })
    const known = getRecord(contracts, contract.id)
    expect(known).toMatchObject({ status: 'draft', signatureContractor: null })
    expect(known?.signedVersions).toMatchObject([{ formData, signatureContractor: { name: 'Nuri' } }])
  }
})

it('keeps what somebody has signed where the next text comes without a word that the first was taken back', async () => {
  const { read } = await signedContract()
  const shared = { ...read(), id: 'away', creatorUid: 'mira', updatedAt: '1' }
  await takeSharedContract({ ...shared, contentHash: await hashContract(shared) })
  const formData = { ...shared.formData, compensation: { dayRate: 300 } }
  // The new text arrives as pending_signature straight away, with no draft in between that would
  // say the first was taken back. The first text, which was signed, still has to end up in
  // signedVersions.
  const next = { ...shared, formData, signatureProducer: null, status: 'pending_signature', updatedAt: '2' }
  await takeSharedContract({ ...next, contentHash: await hashContract(next) })
  expect(getRecord(contracts, 'away')).toMatchObject({
    formData,
    signedVersions: [{ formData: shared.formData }],
  })
})

it('asks nobody to sign an older text again where a server was put back to an older copy', async () => {
  const { read } = await signedContract()
  const shared = { ...read(), id: 'restored', creatorUid: 'mira', updatedAt: '2' }
  await takeSharedContract({ ...shared, contentHash: await hashContract(shared) })
  const formData = { ...shared.formData, compensation: { dayRate: 300 } }
  // The hash made for this copy fits its text, so its age alone can keep it out: '1' is before the
  // '2' already taken.
  const old = { ...shared, formData, updatedAt: '1' }
  await takeSharedContract({ ...old, contentHash: await hashContract(old) })
  expect(getRecord(contracts, shared.id)).toMatchObject({ formData: shared.formData, sharedAt: '2' })
})

it('brings a contract that somebody has deleted back with its next text alone', async () => {
  const { read } = await signedContract()
  const shared = { ...read(), id: 'put away', creatorUid: 'mira', updatedAt: '1' }
  // Hashes each copy anew, so none is refused for its hash and the outcome depends on text and
  // updatedAt.
  const take = async (contract: typeof shared) =>
    takeSharedContract({ ...contract, contentHash: await hashContract(contract) })
  await take(shared)
  updateContract(shared.id, { deleted: true })
  // Newer, but with the text that was deleted, so the contract stays deleted. The copy at '3' has
  // another day rate and brings it back.
  await take({ ...shared, updatedAt: '2' })
  expect(getRecord(contracts, shared.id)?.deleted).toBe(true)
  const formData = { ...shared.formData, compensation: { dayRate: 300 } }
  await take({ ...shared, formData, signatureProducer: null, status: 'pending_signature', updatedAt: '3' })
  expect(getRecord(contracts, shared.id)).toMatchObject({ deleted: false, formData })
})

it('keeps the scan of a signed contract with the text that it shows', async () => {
  const { id, read } = await signedContract()
  updateContract(id, { analogFile: 'https://kelvora.test/scan.pdf', status: 'analog_uploaded' })
  // Reopening puts the scan into signedVersions beside the text it shows. Otherwise the text
  // offered next would carry a scan of the earlier one.
  reopenContract(read())
  await offerContract(read(), 'me')
  expect(read()).toMatchObject({
    status: 'pending_signature',
    analogFile: null,
    signedVersions: [{ analogFile: 'https://kelvora.test/scan.pdf' }],
  })
})

it('is signed by nobody once it was rejected, and keeps what was signed', async () => {
  const { id, read } = await signedContract()
  rejectContract(read())
  // The empty object matches a version with any content, so this checks that exactly one was kept.
  expect(read()).toMatchObject({ status: 'rejected', signatureProducer: null, signedVersions: [{}] })
  // The hash is that of the present text, so the signature is turned down for the rejected status
  // and not for a mismatch. Offering the contract again is what opens it for signatures.
  const late = { ...signature, signedAt: '', contentHash: await hashContract(read()) }
  expect(await takeSignature(id, late)).toBeUndefined()
  await offerContract(read(), 'me')
  expect(read().status).toBe('pending_signature')
})

it('is signed no further than its signatures say once a scan is lost', async () => {
  const { id, read } = await signedContract()
  updateContract(id, { analogFile: '{PENDING}:x', pendingBlobKey: 'x', status: 'analog_uploaded' })
  // No contract waits for the blob key 'other', so nothing changes. With 'x' the scan is cleared
  // and the status worked out anew from the signatures: the producer's alone gives
  // signed_producer.
  revertAnalogUploadForDroppedUpload({ blobKey: 'other' })
  expect(read().status).toBe('analog_uploaded')
  revertAnalogUploadForDroppedUpload({ blobKey: 'x' })
  expect(read()).toMatchObject({ status: 'signed_producer', analogFile: null })
})

it('begins contracts and quotes without day rates that their writer does not see', async () => {
  const { id } = createProject({ crew: [{ id: 'n', name: 'Nuri', dayRate: 450 }] })
  // Each call adds another contract and reads the quote source anew, so both calls start from the
  // same project and differ in the access to it. A quote that isn't ok gives false, which can't
  // pass for 0 lines.
  const rates = async () => {
    const contract = addContract(id, { crewId: 'n', language: 'de', tariffId: '__none__' })
    const quote = await readQuoteSource(`project:${id}`)
    return [contract?.formData.compensation.dayRate, quote.ok && quote.seed.crewLines?.length]
  }
  expect(await rates()).toEqual([450, 1])
  // From here on the project counts as shared without a view of the budget: the contract begins
  // with 0 instead of 450, and the quote leaves the crew line out altogether.
  addRecord(sharedProjects, { id, role: 'editor', canViewBudget: false } as never)
  expect(await rates()).toEqual([0, 0])
})

it.each([
  ['who have ordered people from the writer', 'accepted', 'Südlicht Produktion'],
  ['who have ordered nobody yet', 'sent', ''],
])('names the employer in contracts for a project of others %s', async (_, status, name) => {
  await loadRecords(customerQuotes)
  patchProfile({ companyName: 'Südlicht Produktion' })
  const { id } = createProject({ client: 'Fjordwasser', isSoldByOwner: true })
  const access = { ownerUid: 'mira', canViewBudget: false, canViewAllContracts: false }
  addRecord(sharedProjects, { id, role: 'editor', ...access })
  // Only the status differs between the two cases. An accepted quote with crew lines makes the
  // person's own company the employer; one that was merely sent doesn't.
  addRecord(customerQuotes, { projectId: id, status, crewLines: [{ id: 'tom' }] } as Quote)
  const contract = addContract(id, { language: 'de', tariffId: '__none__' })
  const { producer } = contract?.formData ?? {}
  expect(producer?.company || producer?.name).toBe(name)
})

it('gives whoever takes over a job a contract of their own, and leaves the first one with who has signed it', async () => {
  const { id, read } = await signedContract()
  const { formData: signed } = read()
  reopenContract(read())
  const formData = { ...signed, contractor: { ...signed.contractor, name: 'Eve Lind' } }
  // The draft now names Eve Lind, while the kept version still has the text that was signed.
  updateContract(id, { formData })
  const [version] = read().signedVersions ?? []
  if (!version) throw new Error('Nothing was kept')
  // handOverContract returns the id of the new contract. That one takes the draft's text and no
  // signed versions; the first goes back to the signed text and keeps its version.
  const next = getRecord(contracts, handOverContract(read(), version))
  expect(next).toMatchObject({ projectId: read().projectId, status: 'draft', formData })
  expect(next?.signedVersions).toBeUndefined()
  expect(read()).toMatchObject({ status: 'draft', formData: signed, signedVersions: [version] })
})
