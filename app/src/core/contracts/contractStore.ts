import { actingUid, getCurrentUid, isMine } from '@/data/auth'
import { contactsOfCrew } from '@/data/contacts'
import {
  buildDefaultContract,
  hashContract,
  isSettled,
  isWithdrawn,
  partyOfIssuer,
  type ReplacedText,
} from '@/data/contracts'
import { sellsCrew } from '@/data/quotes'
import {
  type Contract,
  type ContractLanguage,
  type ContractParty,
  type ContractSignature,
  contracts,
  type SignedVersion,
} from '@/data/records/contracts'
import { customerQuotes } from '@/data/records/customerQuotes'
import { generateId } from '@/shared/utils/generateId'
import { nowIso } from '@/shared/utils/plain'
import type { Project } from '@/types'
import { getProjectAccess, withVisibleRates } from '../collab/projectAccess'
import { getIssuer } from '../companies'
import { getAddressBook } from '../contacts'
import { findProject } from '../projects'
import { addRecord, getLoaded, inOneStep, isLoaded, type Step, updateRecord, useRecords } from '../records'

/** No project's undo history takes these steps. */
export const apart = { isAutomatic: true }

/** Contracts are personal: everybody sees their own, and those who manage them all. */
export const isContractShown = (contract: Contract, canViewAll: boolean): boolean =>
  !contract.deleted &&
  (canViewAll ||
    [contract.creatorUid, contract.sentBy, contract.contractorUid].some((uid) => uid && isMine(uid)))

/** The contracts of a project that this person may see. */
export const useContracts = (projectId: string, canViewAll: boolean): readonly Contract[] =>
  useRecords(contracts).filter(
    (contract) => contract.projectId === projectId && isContractShown(contract, canViewAll),
  )

/** Whether the person at this device wrote it, and so may change it. */
export const isWriter = ({ creatorUid }: Pick<Contract, 'creatorUid'>): boolean =>
  !creatorUid || isMine(creatorUid)

/**
 * Says who employs the crew. Whoever sells a job does, and only the owner's devices know what that business says of
 * itself: others type it, and get null, unless they have sold people of their own to it. Undefined where the client employs.
 */
function employerOf(project: Project): ContractParty | null | undefined {
  const all = isLoaded(customerQuotes) ? getLoaded(customerQuotes) : []
  const quotes = all.filter(({ projectId }) => projectId === project.id)
  const quote = quotes.find(sellsCrew) ?? quotes[0]
  if (!project.isSoldByOwner && !quote) return undefined
  const isEmployer = getProjectAccess(project.id).isOwner || (quote && sellsCrew(quote))
  return isEmployer ? partyOfIssuer(getIssuer(quote)) : null
}

/** A contract with somebody of the crew, or with nobody yet. Load the quotes first: they tell who sells an older job. */
export function addContract(
  projectId: string,
  {
    crewId,
    ...given
  }: {
    crewId?: string
    language: ContractLanguage
    tariffId: string
    profile?: Parameters<typeof buildDefaultContract>[0]['profile']
  },
  step?: Step,
): Contract | undefined {
  const known = findProject(projectId)
  if (!known) return undefined
  const project = withVisibleRates(known)
  const member = [...(project.crew ?? []), ...(project.temporaryCrew ?? [])].find(({ id }) => id === crewId)
  const contactId = member && contactsOfCrew(getAddressBook())(member)?.id
  const crewRow = member && contactId ? { ...member, contactId } : member
  const { formData, contractorUid } = buildDefaultContract({
    project,
    contacts: getAddressBook(),
    producer: employerOf(project),
    crewRow,
    ...given,
  })
  return addRecord(
    contracts,
    {
      projectId,
      status: 'draft',
      formData,
      contractorUid,
      tariffId: given.tariffId,
      language: given.language,
      creatorUid: actingUid(),
      createdAt: nowIso(),
    },
    step,
  )
}

export const updateContract = (id: string, patch: Partial<Omit<Contract, 'id'>>, step?: Step): void => {
  updateRecord(contracts, id, patch, step)
}

export const signaturesOf = ({ signatureProducer, signatureContractor }: Contract): ContractSignature[] =>
  [signatureProducer, signatureContractor].filter((signature) => signature != null)

/** Whether anybody has signed, on the screen or on paper. */
export const isSigned = (contract: Contract): boolean =>
  signaturesOf(contract).length > 0 || Boolean(contract.analogFile)

/** Takes back the text that others read, as soon as the server can be reached, so that nobody signs it as it was. */
async function takeTextBack(contract: Contract): Promise<void> {
  if (!getCurrentUid() || !isWriter(contract)) return
  const [signature] = signaturesOf(contract)
  const replaced: ReplacedText = {
    contractId: contract.id,
    contentHash: signature?.contentHash ?? (await hashContract(contract)),
  }
  const { enqueueSideEffect } = await import('@/data/sync/side-effects/queue')
  await enqueueSideEffect('contract-take-back', replaced)
}

/** The contract as a draft: what was signed stays readable, and nobody's name stands under new figures. */
export function asDraft(contract: Contract): Partial<Contract> {
  const { signedForm, signedVersions = [], language, tariffId } = contract
  const { signatureProducer, signatureContractor } = contract
  const { analogFile, pendingBlobKey, pendingClientToken } = contract
  const signed = {
    id: generateId(),
    replacedAt: nowIso(),
    formData: signedForm ?? contract.formData,
    language,
    tariffId,
    signatureProducer,
    signatureContractor,
    ...(analogFile && { analogFile, pendingBlobKey, pendingClientToken }),
  }
  return {
    status: 'draft',
    signatureProducer: null,
    signatureContractor: null,
    signedForm: undefined,
    analogFile: null,
    pendingBlobKey: undefined,
    pendingClientToken: undefined,
    ...(isSigned(contract) && { signedVersions: [...signedVersions, signed] }),
  }
}

/** What was signed before, as this device and the server know it: each made an id of its own for the same version. */
export function mergeSignedVersions(
  own: readonly SignedVersion[] = [],
  shared: readonly SignedVersion[] = [],
): SignedVersion[] {
  const signedAs = ({ signatureProducer, signatureContractor, analogFile }: SignedVersion) =>
    JSON.stringify([signatureProducer?.signedAt, signatureContractor?.signedAt, analogFile])
  const known = new Set(own.map(signedAs))
  return [...own, ...shared.filter((version) => !known.has(signedAs(version)))]
}

/** Makes a contract a draft again. Its links and the copy of others end with that: no undo brings signatures back. */
export function reopenContract(contract: Contract): void {
  void takeTextBack(contract)
  updateContract(contract.id, asDraft(contract), apart)
}

/**
 * What both sides have signed stays with the other one. What still waits for them is taken back for good: whoever undoes
 * the deletion has a draft to send again.
 */
export function deleteContract(contract: Contract, step?: Step): void {
  const isOut = !isWithdrawn(contract) && !isSettled(contract)
  if (isOut && getCurrentUid() && isWriter(contract)) reopenContract(contract)
  updateContract(contract.id, { deleted: true }, step)
}

/**
 * Gives whom a signed contract names by now a contract of their own, and answers its id. The first one says again what was
 * signed: its other side goes on reading it.
 */
export function handOverContract(contract: Contract, signed: SignedVersion, step?: Step): string {
  const { projectId, formData, tariffId, language } = contract
  const before = { formData: signed.formData, tariffId: signed.tariffId, language: signed.language }
  const own = { formData, tariffId, language, status: 'draft', creatorUid: actingUid(), createdAt: nowIso() }
  const id = generateId()
  if (!isWithdrawn(contract)) reopenContract(contract)
  inOneStep(() => {
    updateContract(contract.id, before)
    addRecord(contracts, { id, projectId, ...own })
  }, step)
  return id
}

/** Rejects a contract: nobody can sign it any more, until it is changed or sent again. */
export function rejectContract(contract: Contract): void {
  void takeTextBack(contract)
  updateContract(contract.id, { ...asDraft(contract), status: 'rejected' }, apart)
}

/** Signatures under a text that another device has changed before it heard of them stand for nothing. */
export async function checkSignatures(contract: Contract): Promise<void> {
  const [signature] = signaturesOf(contract)
  if (!signature || !isWriter(contract) || (await hashContract(contract)) === signature.contentHash) return
  reopenContract(contract)
}
