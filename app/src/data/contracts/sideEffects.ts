import { needBackendClient } from '@/data/backendClient'
import type { ContractSignature } from '@/data/records/contracts'
import { afterDeletion } from '@/data/sync/side-effects/afterDeletion'
import type { EffectHandler } from '@/data/sync/side-effects/drainSideEffects'
import { type LinksRemoval, linksRemovalKind } from './companions'
import { takeContractBack } from './services/sharedContracts'
import { addCountersignature, endSigningLinks } from './services/signingLinks'

/** A text of a contract that no longer holds. */
export interface ReplacedText {
  contractId: string
  contentHash: string
}

export interface Countersigned {
  contractId: string
  signature: ContractSignature
}

/** Nobody signs a text that its sender has changed, also when that happened offline. */
const takeBack: EffectHandler = async (payload) => {
  const client = await needBackendClient()
  await endSigningLinks(client, payload as ReplacedText, 'changed')
  await takeContractBack(client, payload as ReplacedText)
}

/** Whoever signed by a link finds there that the production has signed too. */
const countersign: EffectHandler = async (payload) => {
  const { contractId, signature } = payload as Countersigned
  await addCountersignature(await needBackendClient(), contractId, signature)
}

const removeLinks: EffectHandler = async (payload) => {
  const { projectId } = payload as LinksRemoval
  const links = (await needBackendClient()).from('contract_signing_links')
  await links.delete().eq('project_id', projectId).is('signature', null).throwOnError()
}

export const sideEffects: Record<string, EffectHandler> = {
  'contract-take-back': takeBack,
  'contract-countersign': countersign,
  [linksRemovalKind]: afterDeletion(removeLinks),
}
