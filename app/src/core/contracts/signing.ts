import { getCurrentUid } from '@/data/auth'
import { emailsOf, plainEmail } from '@/data/contacts'
import {
  type Countersigned,
  hashContract,
  isSettled,
  isWithdrawn,
  type ReplacedText,
  type SigningSide,
} from '@/data/contracts'
import {
  fetchSharedContracts,
  listSharedContracts,
  type SharedContract,
  signSharedContract,
  upsertContract,
} from '@/data/contracts/services/sharedContracts'
import { statusBySignatures } from '@/data/contracts/statusBySignatures'
import { type Contract, type ContractSignature, contracts } from '@/data/records/contracts'
import { sharedProjects } from '@/data/records/sharedProjects'
import { timeOf } from '@/shared/utils/dates'
import { nowIso } from '@/shared/utils/plain'
import { askCollab } from '../collab/askCollab'
import { findProjectMembers } from '../collab/projectMembers'
import { getContacts } from '../contacts'
import { addRecord, getRecord, getRecords, removeRecord, type Step } from '../records'
import {
  apart,
  asDraft,
  isContractShown,
  isSigned,
  isWriter,
  mergeSignedVersions,
  updateContract,
} from './contractStore'

/** Whether others read the contract once it is ready to sign: those who plan the project too. */
const isRead = ({ projectId }: Pick<Contract, 'projectId'>): boolean =>
  !!getCurrentUid() && getRecord(sharedProjects, projectId) !== undefined

/** An address with the others of its person, as the address book knows them; what several people share is nobody's. */
function addressesWith(email: string): readonly string[] {
  const [person, ...others] = getContacts()
    .map((contact) => emailsOf(contact).map(plainEmail))
    .filter((emails) => emails.includes(email))
  return person && !others.length ? person : [email]
}

/**
 * The account of the contractor, where they plan the project too. Until somebody has signed, another person may take over:
 * the contract names their address then.
 */
async function findContractor(contract: Contract): Promise<string | null> {
  const { projectId, contractorUid, formData, signedVersions } = contract
  const email = plainEmail(formData.contractor.email)
  const members = await findProjectMembers(projectId)
  const addresses = email ? addressesWith(email) : []
  const known = members.find(({ uid }) => uid === contractorUid)
  const named = members.find((other) => addresses.includes(plainEmail(other.email)))
  const isBound = isSigned(contract) || !!signedVersions?.length
  const member = isBound ? (known ?? named) : (named ?? known)
  return member?.uid ?? contractorUid ?? null
}

/** Puts a contract before those who sign it in the application. The same text again changes nothing. */
export async function shareContract(id: string): Promise<void> {
  const contract = getRecord(contracts, id)
  if (!contract || contract.deleted || isWithdrawn(contract) || !isWriter(contract) || !isRead(contract))
    return
  const contentHash = await hashContract(contract)
  const contractorUid = await findContractor(contract)
  if (contractorUid !== contract.contractorUid) updateContract(id, { contractorUid }, apart)
  let shared = await askCollab((client) =>
    upsertContract(client, { ...contract, contractorUid }, contentHash),
  )
  const { signatureProducer } = contract
  // The project was not shared yet when the production signed.
  if (signatureProducer?.contentHash === contentHash && !shared.signatureProducer)
    shared = await askCollab((client) => signSharedContract(client, { id, ...signatureProducer }))
  await takeSharedContract(shared)
}

/** Shares a contract as soon as the server can be reached, after everything else that waits for it. */
export async function queueSharing(contract: Contract): Promise<void> {
  if (!isRead(contract)) return
  const { enqueueSideEffect } = await import('@/data/sync/side-effects/queue')
  await enqueueSideEffect('contract-share', { id: contract.id })
}

/** Offers the contract for signatures. */
export async function offerContract(contract: Contract, sentBy: string, step?: Step): Promise<void> {
  updateContract(contract.id, { status: statusBySignatures(contract), sentBy }, step)
  await queueSharing(contract)
}

/** Whether a server that was put back to an older copy says this: here a later state of the contract is known. */
const isOutdated = ({ updatedAt }: Pick<Contract, 'updatedAt'>, known: Contract): boolean =>
  timeOf(updatedAt) < timeOf(known.sharedAt)

/** Takes back a text that such a server offers for signatures again, and puts the present one in its place. */
async function replaceOutdated(contract: Contract, contentHash: string): Promise<void> {
  const { enqueueSideEffect, listSideEffects } = await import('@/data/sync/side-effects/queue')
  const replaced: ReplacedText = { contractId: contract.id, contentHash }
  const queued = await listSideEffects('contract-take-back')
  if (queued.some(({ payload }) => (payload as ReplacedText).contractId === contract.id)) return
  await enqueueSideEffect('contract-take-back', replaced)
  if (!isWithdrawn(contract)) await queueSharing(contract)
}

/** Takes over what the server says of a contract that others read too. */
export async function takeSharedContract({ contentHash, ...shared }: SharedContract): Promise<void> {
  const { id, updatedAt: sharedAt, signatureProducer, signatureContractor } = shared
  if (!isWriter(shared)) {
    const isDraft = shared.status === 'draft'
    // Another text under the hash that was signed would stand above that signature.
    if ((!isDraft || isSigned(shared)) && (await hashContract(shared)) !== contentHash) return
    const known = getRecord(contracts, id)
    const isSameText = known && known.status !== 'draft' && (await hashContract(known)) === contentHash
    if (known && !isSameText && isOutdated(shared, known)) return
    // Whoever deleted it still has to sign another text.
    if (known?.deleted && (isDraft || isSameText)) return
    // A draft still says what both sides have signed, if they have.
    const theirs = isDraft ? { ...shared, ...asDraft(shared) } : shared
    // A device that was away meanwhile never heard that the signed text was taken back.
    const isReplaced = known && known.status !== 'draft' && (isDraft || !isSameText)
    const own = known && { ...known, ...(isReplaced && asDraft(known)) }
    const signedVersions = mergeSignedVersions(own?.signedVersions, theirs.signedVersions)
    const left = {
      ...(isDraft && own ? own : theirs),
      signedVersions,
      sharedAt,
      ...(known?.deleted && { deleted: false }),
    }
    if (known) updateContract(id, left, apart)
    else if (!isDraft || signedVersions.length) addRecord(contracts, left, apart)
    return
  }
  const known = getRecord(contracts, id)
  if (!known) return
  if (isWithdrawn(known) || (await hashContract(known)) !== contentHash) {
    if (isOutdated(shared, known)) {
      if (!isSettled(known)) await replaceOutdated(known, contentHash)
    } else if (isWithdrawn(known) && shared.status === 'draft') updateContract(id, { sharedAt }, apart)
    return
  }
  const current = getRecord(contracts, id)
  if (current?.formData !== known.formData) return // Somebody has changed the contract while its hash was made.
  const signatures = {
    signatureProducer: signatureProducer ?? known.signatureProducer,
    signatureContractor: signatureContractor ?? known.signatureContractor,
  }
  updateContract(
    id,
    {
      ...signatures,
      ...((signatures.signatureProducer || signatures.signatureContractor) && { signedForm: known.formData }),
      status: statusBySignatures({ ...current, ...signatures }),
      sharedAt,
    },
    apart,
  )
}

/** Whether the contractor has signed this text or an earlier one. */
const hasContractorSigned = (contract: Contract): boolean =>
  [contract, ...(contract.signedVersions ?? [])].some(
    ({ signatureContractor, analogFile }) => signatureContractor || analogFile,
  )

/** Whether a contract says nothing that both sides have ever agreed to, as its writer has taken it back. */
const isOnlyDraft = ({ status, signedVersions = [] }: Contract): boolean =>
  status === 'draft' && !signedVersions.some((signed) => isSettled({ status: statusBySignatures(signed) }))

/**
 * Contracts of others go with the right to read them, on all devices of the person. Drafts stay with who writes them. A
 * contractor keeps what they have signed.
 */
export function forgetContractsOfOthers(readable: ReadonlySet<string>): void {
  for (const contract of getRecords(contracts)) {
    const { id, sharedAt, status } = contract
    if (sharedAt === undefined || isWriter(contract)) continue
    const isGone = !readable.has(id)
    const isOver = isContractShown(contract, false)
      ? (isGone || status === 'draft') && !hasContractorSigned(contract)
      : isGone || isOnlyDraft(contract)
    if (isOver) removeRecord(contracts, id, apart)
  }
}

/** A server that was put back to an older copy lacks what was put before people since: they would never be asked to sign. */
async function shareLost(readable: ReadonlySet<string>): Promise<void> {
  const isLost = (contract: Contract) =>
    contract.sharedAt !== undefined &&
    isWriter(contract) &&
    awaitsContractor(contract) &&
    !readable.has(contract.id) &&
    !getRecord(sharedProjects, contract.projectId)?.isLost
  const lost = getRecords(contracts).filter(isLost)
  if (!lost.length) return
  const { listSideEffects } = await import('@/data/sync/side-effects/queue')
  const queued = new Set(
    (await listSideEffects('contract-share')).map(({ payload }) => (payload as { id: string }).id),
  )
  for (const contract of lost) if (!queued.has(contract.id)) await queueSharing(contract)
}

/** Fetches what others have changed of the contracts that the person may read. Answers each before and after. */
export async function takeSharedContracts(): Promise<{ before?: Contract; after: Contract }[]> {
  const heads = await askCollab(listSharedContracts)
  const readable = new Set(heads.map(({ id }) => id))
  forgetContractsOfOthers(readable)
  await shareLost(readable)
  const changed = heads.filter(({ id, updatedAt }) => getRecord(contracts, id)?.sharedAt !== updatedAt)
  const rows = await askCollab((client) =>
    fetchSharedContracts(
      client,
      changed.map(({ id }) => id),
    ),
  )
  const taken: { before?: Contract; after: Contract }[] = []
  for (const row of rows) {
    const before = getRecord(contracts, row.id)
    await takeSharedContract(row)
    const after = getRecord(contracts, row.id)
    if (after && after !== before) taken.push({ before, after })
  }
  forgetContractsOfOthers(readable) // Some of them were taken back.
  return taken
}

/** Puts a signature under what the contract says at this moment. */
export async function signContract(
  id: string,
  side: SigningSide,
  { image, name }: { image: string; name: string },
  step?: Step,
): Promise<void> {
  const contract = getRecord(contracts, id)
  if (!contract) return
  const contentHash = await hashContract(contract)
  if (isRead(contract)) {
    // Both sides may sign at once: the server keeps both signatures.
    await shareContract(id)
    await takeSharedContract(
      await askCollab((client) => signSharedContract(client, { id, contentHash, image, name })),
    )
    const given = getRecord(contracts, id)?.signatureProducer
    if (side === 'producer' && given?.contentHash === contentHash) await tellSigner(id, given)
    return
  }
  const current = getRecord(contracts, id)
  // Somebody changed it while the hash was made.
  if (!current || current.formData !== contract.formData) throw new Error('The contract has changed')
  const signature: ContractSignature = { image, name, signedAt: nowIso(), contentHash }
  const signed = { [side === 'producer' ? 'signatureProducer' : 'signatureContractor']: signature }
  updateContract(
    id,
    { ...signed, signedForm: current.formData, status: statusBySignatures({ ...current, ...signed }) },
    step,
  )
  if (side === 'producer' && getCurrentUid()) await tellSigner(id, signature)
}

/** Whoever signed by a link finds the second signature there, and gets a mail. */
async function tellSigner(contractId: string, signature: ContractSignature): Promise<void> {
  const { enqueueSideEffect } = await import('@/data/sync/side-effects/queue')
  const countersigned: Countersigned = { contractId, signature }
  await enqueueSideEffect('contract-countersign', countersigned)
}

/** Whether a contract waits for the contractor. */
export const awaitsContractor = ({ signatureContractor, status, deleted }: Contract): boolean =>
  !deleted && !signatureContractor && ['pending_signature', 'signed_producer'].includes(status)

/**
 * Puts a signature that was given by a link under the contract, if it still says what was signed. Answers the contract
 * when it is new there.
 */
export async function takeSignature(id: string, signature: ContractSignature): Promise<Contract | undefined> {
  const contract = getRecord(contracts, id)
  if (!contract || !awaitsContractor(contract)) return undefined
  if ((await hashContract(contract)) !== signature.contentHash) return undefined
  const current = getRecord(contracts, id)
  if (!current || current.formData !== contract.formData || !awaitsContractor(current)) return undefined
  const signed = { signatureContractor: signature }
  updateContract(
    id,
    { ...signed, signedForm: current.formData, status: statusBySignatures({ ...current, ...signed }) },
    apart,
  )
  return getRecord(contracts, id)
}
