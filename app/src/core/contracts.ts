import { actingUid, getCurrentUid, isMine } from '@/data/auth'
import { buildDefaultContract, hashContract, type SigningSide, statusAfterSigning } from '@/data/contracts'
import {
  type Contract,
  type ContractLanguage,
  type ContractSignature,
  contracts,
} from '@/data/records/contracts'
import { nowIso } from '@/shared/utils/plain'
import { getContacts } from './contacts'
import { findProject } from './projects'
import { addRecord, getRecord, type Step, updateRecord, useRecords } from './records'

/** Contracts are personal: everybody sees their own, and those who manage them all. */
export const useContracts = (projectId: string, canViewAll: boolean): readonly Contract[] =>
  useRecords(contracts).filter(
    (contract) =>
      !contract.deleted &&
      contract.projectId === projectId &&
      (canViewAll ||
        [contract.creatorUid, contract.sentBy, contract.contractorUid].some((uid) => uid && isMine(uid))),
  )

/** A contract with somebody of the crew, or with nobody yet. */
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
  const project = findProject(projectId)
  if (!project) return undefined
  const crewRow = [...(project.crew ?? []), ...(project.temporaryCrew ?? [])].find(({ id }) => id === crewId)
  const { formData, contractorUid } = buildDefaultContract({
    project,
    contacts: getContacts(),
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

/** Its links open no longer, as soon as the server can be reached. */
async function endLinks(contractId: string): Promise<void> {
  if (!getCurrentUid()) return
  const { enqueueSideEffect } = await import('@/data/sync/side-effects/queue')
  await enqueueSideEffect('contract-links-end', { contractId, until: nowIso() })
}

export function deleteContract({ id, status }: Contract, step?: Step): void {
  updateContract(id, { deleted: true }, step)
  if (status !== 'draft') void endLinks(id)
}

/** Makes a signed contract a draft again: what was signed stays readable, and nobody's name stands under new figures. */
export function reopenContract(contract: Contract, step?: Step): void {
  const signatures = signaturesOf(contract)
  void endLinks(contract.id)
  updateContract(
    contract.id,
    {
      status: 'draft',
      signatureProducer: null,
      signatureContractor: null,
      ...(signatures.length && {
        signedVersions: [
          ...(contract.signedVersions ?? []),
          { formData: contract.formData, signatures, replacedAt: nowIso() },
        ],
      }),
    },
    step,
  )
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
  const { formData, language, tariffId } = contract
  const contentHash = await hashContract(formData, language, tariffId)
  const current = getRecord(contracts, id)
  // Somebody changed it while the hash was made.
  if (!current || current.formData !== formData) throw new Error('The contract has changed')
  const signature: ContractSignature = { image, name, signedAt: nowIso(), contentHash }
  updateContract(
    id,
    {
      [side === 'producer' ? 'signatureProducer' : 'signatureContractor']: signature,
      status: statusAfterSigning(current, side),
    },
    step,
  )
}

/** Puts a signature that was given by a link under the contract, if it still says what was signed. */
export async function takeSignature(id: string, signature: ContractSignature): Promise<void> {
  const isWaiting = (contract: Contract | undefined) =>
    contract &&
    !contract.signatureContractor &&
    ['pending_signature', 'signed_producer'].includes(contract.status)
  const contract = getRecord(contracts, id)
  if (!contract || !isWaiting(contract)) return
  const { formData, language, tariffId } = contract
  if ((await hashContract(formData, language, tariffId)) !== signature.contentHash) return
  const current = getRecord(contracts, id)
  if (!current || current.formData !== formData || !isWaiting(current)) return
  updateContract(
    id,
    { signatureContractor: signature, status: statusAfterSigning(current, 'contractor') },
    { isAutomatic: true },
  )
}
